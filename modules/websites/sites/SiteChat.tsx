/*
 * Switches the chat of one website on or off and points to the place where messages are answered.
 * The switch writes the site's row and then has the table refreshed, which brings the new value
 * back through the site it was given. If the chat of the whole workspace is off, a warning and a
 * differently worded link appear beneath.
 */
import { useMutation } from '@tanstack/react-query'
import type { Site } from '~/modules/websites/publishing/sitesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { WayTo } from '~/shared/nav/WayTo'
import { changeRow } from '~/shared/records/changeRow'
import { Card } from '~/shared/ui/Card'
import { Switch } from '~/shared/ui/Switch'

/** Whether visitors can write to the company from the pages of a website. */
export function SiteChat({ site: { id, has_chat } }: { site: Site }) {
  const { t } = useTranslation('sites')
  const { canAccess } = useModuleAccess()
  // Just an explicit false counts as off, so settings that are missing or still loading raise no
  // warning.
  const isOff = useWorkspaceSettings('webchat').settings.is_on === false
  const refresh = useTableRefresh()
  // While the change is pending the switch shows the requested value; after a failure it falls
  // back to that of the site.
  const change = useMutation({
    mutationFn: async (isOn: boolean) => {
      await changeRow('websites', id, { has_chat: isOn })
      // Waiting for the refresh keeps the change pending until it is through. Otherwise the switch
      // could jump back to the old value for a moment.
      await refresh('websites')
    },
    meta: { failureTitle: t('chat.notChanged', 'The chat could not be changed') },
  })
  return (
    <Card title={t('chat.title', 'Chat')}>
      <div className="px-4 pb-4">
        <Switch
          label={t('chat.on', 'Visitors can chat with you')}
          help={t('chat.help', 'A button on every page opens it, in a tab of its own')}
          value={change.isPending ? change.variables : has_chat}
          disabled={!canAccess('website', 'contribute')}
          onChange={(isOn) => change.mutate(isOn)}
        />
        {has_chat && isOff && (
          <p className="pt-2 text-sm text-amber-text">
            {t('chat.isOff', 'Nobody sees the button: the chat is switched off for all websites.')}
          </p>
        )}
        {has_chat && (
          <div className="pt-2">
            <WayTo href="/intelligence/bot">
              {isOff ? t('chat.switchOn', 'Switch it on') : t('chat.answer', 'Read and answer what visitors write')}
            </WayTo>
          </div>
        )}
      </div>
    </Card>
  )
}
