import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import type { DesignAccessSettings } from './designAccess'
import { useDesignAccessSettings } from './useDesignAccessSettings'

type Props = {
  designId: string
  kind: ProjectKind
  /** Whether visitors can answer there. The others are read or watched, and no more. */
  hasResponses: boolean
}

/** What the switches call the project. */
function useWords(kind: ProjectKind) {
  const { t } = useTranslation('sharing')
  const answer = t('settings.comment', 'Visitors may comment, react and approve')
  switch (kind) {
    case 'document':
      return {
        answer,
        download: t('settings.downloadDocument', 'Visitors and guests may download the document'),
        search: t('settings.searchDocument', 'Search engines may list the document'),
      }
    case 'video':
      return {
        answer: t('settings.commentFilm', 'Visitors may comment and approve'),
        download: t('settings.downloadFilm', 'Visitors may download the video'),
        search: t('settings.searchFilm', 'Search engines may list the video'),
      }
    default:
      return {
        answer,
        download: t('settings.download', 'Visitors may download pages'),
        search: t('settings.search', 'Search engines may list the design'),
      }
  }
}

/** What holds for all links of a design. */
export function LinkSettings({ designId, kind, hasResponses }: Props) {
  const { t } = useTranslation('sharing')
  const { settings, isRead, hasFailed, readAgain, saveSettings } = useDesignAccessSettings(designId)
  const words = useWords(kind)
  // A failure is told by the handler of all mutations; the switch is back in its place by then.
  const save = (change: Partial<DesignAccessSettings>) =>
    void saveSettings({ ...settings, ...change }).catch(() => undefined)
  if (hasFailed && !isRead) {
    return (
      <ErrorState
        size="inline"
        title={t('settings.notRead', 'The settings of the links could not be loaded')}
        onRetry={() => void readAgain()}
      />
    )
  }
  const isOpen = settings.whoCanAccess === 'anyone'
  return (
    <div className="grid gap-3 pointer-coarse:gap-6">
      <SegmentedRadioGroup
        label={t('settings.who', 'Who can open the links')}
        help={
          isOpen
            ? t('settings.anyoneHelp', 'Everybody who has a link, without an account.')
            : t('settings.invitedHelp', 'Only people you invited, after they sign in.')
        }
        options={[
          { value: 'invited', label: t('settings.invited', 'Invited people') },
          { value: 'anyone', label: t('settings.anyone', 'Anyone with a link') },
        ]}
        value={settings.whoCanAccess}
        onChange={(whoCanAccess) => save({ whoCanAccess })}
        disabled={!isRead}
      />
      {hasResponses && (
        <Switch
          label={words.answer}
          value={settings.defaultRole === 'viewer'}
          onChange={(isOn) => save({ defaultRole: isOn ? 'viewer' : 'reader' })}
          disabled={!isRead}
        />
      )}
      <Switch
        label={words.download}
        value={settings.viewersCanExport}
        onChange={(viewersCanExport) => save({ viewersCanExport })}
        disabled={!isRead}
      />
      {isOpen && (
        <Switch
          label={words.search}
          value={settings.discoverableViaSearch}
          onChange={(discoverableViaSearch) => save({ discoverableViaSearch })}
          disabled={!isRead}
        />
      )}
    </div>
  )
}
