/*
 * Lists the sites of the workspace and adds to each what is open there, how many actions are
 * overdue and when the next inspection is due. The sites drive the list, while four more queries
 * supply incidents, inspections, actions and schedules, which small functions filter by site id on
 * each render. One state decides between the dialog for a site and the one that starts an
 * inspection there. Deleting asks first, because it takes the site's schedules with it.
 */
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
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { RowButton } from '~/shared/ui/RowButton'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { SafetyList } from './SafetyList'

/** Every site with what is open there, what is late and when it is inspected next. */
export function Sites() {
  const { t } = useTranslation('safety')
  const workspaceId = useWorkspaceId()
  const now = useNow()
  // An object with inspect starts an inspection at that site, one with edit changes the site, and
  // an empty one adds a new site. The “in” test at the end tells them apart by whether the key is
  // there, so inspect must not be set for the other two.
  const [opened, setOpened] = useState<{ inspect: string } | { edit?: Site }>()
  const { remove } = useRows('plotvex_sites')
  // This query and the three below default to empty lists, so the sites appear without waiting for
  // them. Until they arrive the counts are 0 and no tags or dates show.
  const { data: incidents = [] } = useQuery(incidentsQuery(workspaceId))
  const { data: inspections = [] } = useQuery(inspectionsQuery(workspaceId))
  const { data: actions = [] } = useQuery(actionsQuery(workspaceId))
  const { data: schedules = [] } = useQuery(schedulesQuery(workspaceId))
  // The deletion runs after the answer, and a refusal leaves the site untouched.
  const ask = async (id: string, name: string) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('site.deleteText', 'Its schedules are deleted, too. Inspections and incidents stay.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  // An unknown type gives undefined, which leaves the cell empty and drops out of the detail line.
  const typeOf = ({ site_type }: Site) => {
    const type = siteTypes[site_type]
    return type && t(type.key, type.english)
  }
  // Adds incidents that aren't closed to inspections in progress. Two unclosed incidents, one
  // closed incident and one running inspection at a site make 3.
  const openAt = ({ id }: Site) =>
    incidents.filter(({ site_id, status }) => site_id === id && status !== 'closed').length +
    inspections.filter(({ site_id, status }) => site_id === id && status === 'in_progress').length
  // Each row is measured against the same now from useNow, so an action can't count as late in one
  // row and on time in another within a render.
  const lateAt = ({ id }: Site) => actions.filter((action) => action.site_id === id && isLate(action, now)).length
  // Takes the first schedule found for the site, so it is the soonest one as long as
  // schedulesQuery returns them in order of their next date.
  const nextAt = ({ id }: Site) => schedules.find(({ site_id }) => site_id === id)?.next_due
  // The comparison matters: a count of 0 gives false, which React leaves out, whereas
  // “openAt(site) &&” would print a 0. The same holds for the tag below.
  const openTag = (site: Site) =>
    openAt(site) > 0 && <Tag color="amber">{t('site.open', '{{count}} open', { count: openAt(site) })}</Tag>
  const lateTag = (site: Site) =>
    lateAt(site) > 0 && <Tag color="red">{t('site.late', '{{count}} overdue', { count: lateAt(site) })}</Tag>
  const menuOf = (site: Site): MenuEntry[] => [
    {
      label: t('inspection.start', 'Start an inspection'),
      icon: ClipboardCheck,
      onSelect: () => setOpened({ inspect: site.id }),
    },
    { label: t('edit', 'Edit'), icon: Pencil, onSelect: () => setOpened({ edit: site }) },
    'line',
    {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      // The menu doesn't wait for the answer, so void marks the promise as left alone on purpose.
      onSelect: () => void ask(site.id, site.name),
    },
  ]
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
        nameOf={({ name }) => name}
        menuOf={menuOf}
        columns={[
          {
            id: 'name',
            label: t('site.one', 'Site'),
            width: 200,
            grow: 2,
            sortBy: ({ name }) => name,
            cell: (site) => <RowButton onClick={() => setOpened({ edit: site })}>{site.name}</RowButton>,
          },
          { id: 'kind', label: t('site.kind', 'Kind'), width: 130, sortBy: typeOf, cell: typeOf },
          {
            id: 'city',
            label: t('site.city', 'City'),
            width: 130,
            sortBy: ({ city }) => city,
            cell: ({ city }) => city,
          },
          {
            id: 'open',
            label: t('site.openNow', 'Under way'),
            width: 110,
            stays: true,
            // Negated so that ascending order brings the busiest site to the top: 3 open sorts as
            // -3, ahead of 1 open as -1. The overdue column does the same.
            sortBy: (site) => -openAt(site),
            cell: openTag,
          },
          {
            id: 'late',
            label: t('figure.late', 'Actions overdue'),
            width: 130,
            stays: true,
            sortBy: (site) => -lateAt(site),
            cell: lateTag,
          },
          {
            id: 'next',
            label: t('site.next', 'Next inspection'),
            width: 130,
            sortBy: nextAt,
            // Without a schedule the value is undefined and no Day is rendered.
            cell: (site) => nextAt(site) && <Day value={nextAt(site)} />,
          },
        ]}
        listRow={(site) => ({
          onOpen: () => setOpened({ edit: site }),
          title: site.name,
          end: nextAt(site) && <Day value={nextAt(site)} />,
          detail: [typeOf(site), site.city].filter(Boolean).join(' · '),
          badge: (
            <>
              {openTag(site)}
              {lateTag(site)}
            </>
          ),
        })}
      />
      {opened &&
        ('inspect' in opened ? (
          <StartInspection siteId={opened.inspect} onClose={() => setOpened(undefined)} />
        ) : (
          <SiteDialog site={opened.edit} onClose={() => setOpened(undefined)} />
        ))}
    </>
  )
}
