import { useMutation } from '@tanstack/react-query'
import type { Site } from '~/modules/websites/publishing/sitesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { Card } from '~/shared/ui/Card'
import { Switch } from '~/shared/ui/Switch'

/** Whether visitors can write to the company from the pages of a website. */
export function SiteChat({ site: { id, has_chat } }: { site: Site }) {
  const { t } = useTranslation('sites')
  const { canAccess } = useModuleAccess()
  const refresh = useTableRefresh()
  const change = useMutation({
    mutationFn: async (isOn: boolean) => {
      await changeRow('websites', id, { has_chat: isOn })
      await refresh('websites')
    },
    meta: { failureTitle: t('chat.notChanged', 'The chat could not be changed') },
  })
  return (
    <Card title={t('chat.title', 'Chat')}>
      <div className="px-4 pb-4">
        <Switch
          label={t('chat.on', 'Visitors can chat with you')}
          help={t('chat.help', 'A button on every page opens the chat. You answer under Intelligence › Agents')}
          value={change.isPending ? change.variables : has_chat}
          disabled={!canAccess('website', 'contribute')}
          onChange={(isOn) => change.mutate(isOn)}
        />
      </div>
    </Card>
  )
}
