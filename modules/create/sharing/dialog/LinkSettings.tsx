import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ErrorState } from '~/shared/ui/ErrorState'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import type { DesignAccessSettings } from './designAccess'
import { useDesignAccessSettings } from './useDesignAccessSettings'

type Props = {
  designId: string
  isDocument: boolean
  /** Whether visitors can answer there. The others are read or watched, and no more. */
  hasResponses: boolean
}

/** What holds for all links of a design. */
export function LinkSettings({ designId, isDocument, hasResponses }: Props) {
  const { t } = useTranslation('sharing')
  const { settings, isRead, hasFailed, readAgain, saveSettings } = useDesignAccessSettings(designId)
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
          label={t('settings.comment', 'Visitors may comment, react and approve')}
          value={settings.defaultRole === 'viewer'}
          onChange={(isOn) => save({ defaultRole: isOn ? 'viewer' : 'reader' })}
          disabled={!isRead}
        />
      )}
      <Switch
        label={
          isDocument
            ? t('settings.downloadDocument', 'Visitors and guests may download the document')
            : t('settings.download', 'Visitors may download pages')
        }
        value={settings.viewersCanExport}
        onChange={(viewersCanExport) => save({ viewersCanExport })}
        disabled={!isRead}
      />
      {isOpen && (
        <Switch
          label={
            isDocument
              ? t('settings.searchDocument', 'Search engines may list the document')
              : t('settings.search', 'Search engines may list the design')
          }
          value={settings.discoverableViaSearch}
          onChange={(discoverableViaSearch) => save({ discoverableViaSearch })}
          disabled={!isRead}
        />
      )}
    </div>
  )
}
