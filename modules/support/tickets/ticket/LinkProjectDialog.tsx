import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { backendClient } from '~/packages/db/backendClient'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import type { TicketDetail } from './ticketDetail'

/** Joins a ticket to the project in which its matter is dealt with. */
export function LinkProjectDialog({ ticket, onClose }: { ticket: TicketDetail; onClose: () => void }) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const { data: projects = [] } = useQuery(projectsQuery(ticket.workspace_id))
  const [entity_id, setProject] = useState<string | null>(null)
  const link = useMutation({
    mutationFn: async (id: string) => {
      const row = { workspace_id: ticket.workspace_id, ticket_id: ticket.id, entity_type: 'project', entity_id: id }
      const onConflict = 'ticket_id,entity_type,entity_id'
      await backendClient.from('support_ticket_links').upsert(row, { onConflict }).select('id').single().throwOnError()
    },
    meta: { failureTitle: t('notLinked', 'The project could not be linked') },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['support-project-summaries'] })
      void queryClient.invalidateQueries({ queryKey: ['support-ticket-detail', ticket.id] })
      showToast({ title: t('projectLinked', 'Linked to the project') })
      onClose()
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('linkProject', 'Link to project')}
      onClose={onClose}
      action={{
        label: t('link', 'Link'),
        disabled: !entity_id,
        loading: link.isPending,
        onClick: () => entity_id && link.mutate(entity_id),
      }}
    >
      <Combobox
        label={t('project', 'Project')}
        options={projects.map(({ id, name }) => ({ value: id, label: name }))}
        value={entity_id}
        onChange={setProject}
      />
    </Dialog>
  )
}
