import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { exportAuditLogs, type AuditFilter } from '~/shared/activity/auditData'
import { auditCategories, auditWords, outsideActor } from '~/shared/activity/auditEvents'
import { auditResultBadge } from '~/shared/activity/auditResultBadge'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { saveCsv } from '~/shared/records/csv'
import { showToast } from '~/shared/ui/showToast'

/** Saves the lines that the filter finds as a file, up to ten thousand. */
export function useAuditExport(filter: AuditFilter) {
  const { t, i18n } = useTranslation('audit')
  const workspaceId = useWorkspaceId()
  const { log } = useAllFeatures()
  const people = [...useWorkspacePeople(), ...useFormerPeople(true)]
  return useMutation({
    mutationFn: async () => {
      const events = await exportAuditLogs(workspaceId, filter)
      const names = new Map(people.map(({ id, name }) => [id, name]))
      const categories = new Map(auditCategories.map(({ value, label }) => [value, t(label.key, label.english)]))
      const head = [
        t('when', 'When'),
        t('who', 'Who'),
        t('what', 'What happened'),
        t('record', 'Record'),
        t('id', 'ID'),
        t('kind', 'Kind'),
        t('howItEnded', 'Result'),
      ]
      const rows = events.map((event) => [
        event.created_at,
        outsideActor(event, t) ||
          names.get(event.actor_id) ||
          jsonText(jsonObject(event.details).actor_name) ||
          event.actor_id ||
          '',
        auditWords(event, t, log),
        event.entity_name ?? '',
        event.entity_id ?? '',
        categories.get(event.category) ?? event.category,
        auditResultBadge(event.result, t).label,
      ])
      await saveCsv('audit-trail', [head, ...rows])
      return rows.length
    },
    onSuccess: (count) =>
      showToast({
        title: t('exported', {
          defaultValue_one: '{{text}} line exported',
          defaultValue_other: '{{text}} lines exported',
          count,
          text: count.toLocaleString(i18n.language),
        }),
      }),
    meta: { failureTitle: t('notExported', 'The activity could not be exported') },
  })
}
