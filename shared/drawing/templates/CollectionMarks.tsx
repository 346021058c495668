import { comma } from '~/packages/core/languages/comma'
import { CalendarClock, Lock } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import type { TemplateCollection } from '~/shared/drawing/templates/templateCollections'
import { Tag } from '~/shared/ui/Tag'

/** Who finds a collection, and when, where that is not everybody and always. */
export function CollectionMarks({ collection }: { collection: TemplateCollection }) {
  const { t, i18n } = useTranslation('templates')
  const { audience, visible_from: from, visible_until: until, workspace_id } = collection
  const { data: groups = [] } = useQuery({ ...inviteGroupsQuery(workspace_id), enabled: audience.length > 0 })
  const names = groups.filter(({ id }) => audience.some(({ group_id }) => group_id === id)).map(({ name }) => name)
  const day = (at: string) =>
    new Date(at).toLocaleDateString(i18n.language, { day: 'numeric', month: 'short', year: 'numeric' })
  const season =
    from && until
      ? t('fromUntil', '{{from}} to {{until}}', { from: day(from), until: day(until) })
      : from
        ? t('fromDay', 'From {{from}}', { from: day(from) })
        : until && t('untilDay', 'Until {{until}}', { until: day(until) })
  return (
    <>
      {audience.length > 0 && (
        <Tag>
          <Lock size={12} aria-hidden className="me-1 inline" />
          {names.length > 0 ? names.join(comma()) : t('forNobody', 'For a group that is gone')}
        </Tag>
      )}
      {season && (
        <Tag>
          <CalendarClock size={12} aria-hidden className="me-1 inline" />
          {season}
        </Tag>
      )}
    </>
  )
}
