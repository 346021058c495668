import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { exportAuditLogs, type AuditFilter } from '~/shared/activity/auditData'
import { auditCategories, outsideActor, type AuditEvent } from '~/shared/activity/auditEvents'
import { auditResultBadge } from '~/shared/activity/auditResultBadge'
import { useAuditWords } from '~/shared/activity/useAuditWords'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { saveCsv } from '~/shared/records/csv'
import { showToast } from '~/shared/ui/showToast'
import { operationsCsv, operationsFileName } from './operationsCsv'

/** Saves the lines that the filter finds as a file. Those of Operations have a form of their own. */
export function useAuditExport(filter: AuditFilter, operations?: Text) {
  const { t, i18n } = useTranslation('audit')
  const workspaceId = useWorkspaceId()
  const wordsOf = useAuditWords()
  const people = [...useWorkspacePeople(), ...useFormerPeople(true)]
  return useMutation({
    mutationFn: async () => {
      const events = await exportAuditLogs(workspaceId, filter, Infinity)
      const names = new Map(people.map(({ id, name }) => [id, name]))
      const whoOf = (event: AuditEvent) =>
        outsideActor(event, t) ||
        names.get(event.actor_id) ||
        jsonText(jsonObject(event.details).actor_name) ||
        event.actor_id ||
        ''
      if (operations) {
        const file = new Blob(['\uFEFF', operationsCsv(events, whoOf)], { type: 'text/csv' })
        await saveBlobToDevice(file, operationsFileName(t(operations.key, operations.english), new Date()))
        return events.length
      }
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
        whoOf(event),
        wordsOf(event),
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
