import { useQuery } from '@tanstack/react-query'
import { ClipboardCheck, HardHat, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { SiteDialog } from '~/modules/people/safety/dialogs/SiteDialog'
import { StartInspection } from '~/modules/people/safety/dialogs/StartInspection'
import { isLate, siteTypes } from '~/modules/people/safety/safety'
import {
  actionsQuery,
  incidentsQuery,
  inspectionsQuery,
  schedulesQuery,
  sitesQuery,
  type Site,
} from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Day } from '~/shared/ui/Day'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { RowText, SafetyList } from './SafetyList'

/** Every site with what is open there, what is late and when it is inspected next. */
export function Sites() {
  const { t } = useTranslation('safety')
  const workspaceId = useWorkspaceId()
  const now = useNow()
  const [opened, setOpened] = useState<{ inspect: string } | { edit?: Site }>()
  const { remove } = useRows('plotvex_sites')
  const { data: incidents = [] } = useQuery(incidentsQuery(workspaceId))
  const { data: inspections = [] } = useQuery(inspectionsQuery(workspaceId))
  const { data: actions = [] } = useQuery(actionsQuery(workspaceId))
  const { data: schedules = [] } = useQuery(schedulesQuery(workspaceId))
  const ask = async (id: string, name: string) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('site.deleteText', 'Its schedules go with it. Inspections and incidents stay.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  return (
    <>
      <SafetyList
        label={t('sites', 'Sites')}
        query={useQuery(sitesQuery(workspaceId))}
        add={{ label: t('site.new', 'New Site'), onClick: () => setOpened({}) }}
        empty={{
          icon: HardHat,
          title: t('site.empty', 'No sites yet'),
          text: t('site.use', 'Add the places where people work, and inspect them'),
        }}
      >
        {(site) => {
          const { id, name, site_type, city } = site
          const open =
            incidents.filter(({ site_id, status }) => site_id === id && status !== 'closed').length +
            inspections.filter(({ site_id, status }) => site_id === id && status === 'in_progress').length
          const late = actions.filter((action) => action.site_id === id && isLate(action, now)).length
          const next = schedules.find(({ site_id }) => site_id === id)?.next_due
          const type = siteTypes[site_type]
          return (
            <>
              <RowText
                onOpen={() => setOpened({ edit: site })}
                title={name}
                text={[type && t(type.key, type.english), city].filter(Boolean).join(' · ')}
              />
              {open > 0 && <Tag color="amber">{t('site.open', '{{count}} open', { count: open })}</Tag>}
              {late > 0 && <Tag color="red">{t('site.late', '{{count}} overdue', { count: late })}</Tag>}
              <span className="w-28 text-end text-muted-foreground max-md:hidden">
                {next ? <Day value={next} /> : '—'}
              </span>
              <span className="relative">
                <MoreMenu
                  name={name}
                  entries={[
                    {
                      label: t('inspection.start', 'Start an inspection'),
                      icon: ClipboardCheck,
                      onSelect: () => setOpened({ inspect: id }),
                    },
                    { label: t('edit', 'Edit'), icon: Pencil, onSelect: () => setOpened({ edit: site }) },
                    'line',
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => void ask(id, name),
                    },
                  ]}
                />
              </span>
            </>
          )
        }}
      </SafetyList>
      {opened &&
        ('inspect' in opened ? (
          <StartInspection siteId={opened.inspect} onClose={() => setOpened(undefined)} />
        ) : (
          <SiteDialog site={opened.edit} onClose={() => setOpened(undefined)} />
        ))}
    </>
  )
}
