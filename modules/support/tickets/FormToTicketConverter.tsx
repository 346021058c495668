import { useQuery } from '@tanstack/react-query'
import { ClipboardList } from 'lucide-react'
import { useNavigate } from 'react-router'
import { unansweredQuery, useFormToTicket } from '~/modules/support/services/formsToTickets'
import { ticketAddress } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'

/** Makes tickets of what came in by forms. */
export function FormToTicketConverter({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('support')
  const navigate = useNavigate()
  const convert = useFormToTicket()
  const make = async (id: string) => {
    const ticket = await convert.mutateAsync(id)
    const open = () => void navigate(ticketAddress(ticket))
    showToast({ title: t('forms.made', 'Ticket created'), action: { label: t('forms.open', 'Open'), onClick: open } })
  }
  return (
    <Dialog title={t('formToTicketConverter', 'Convert to Support Ticket')} onClose={onClose}>
      <QueryView
        size="panel"
        query={useQuery(unansweredQuery(useWorkspaceId()))}
        empty={
          <EmptyState
            size="panel"
            icon={ClipboardList}
            title={t('noFormSubmissions', 'No form submissions to convert')}
          />
        }
      >
        {(submissions) => (
          <ul className="divide-y">
            {submissions.map(({ id, sender_name, sender_email, created_at, form }) => {
              const name = sender_name ?? sender_email ?? t('forms.nameless', 'Without a name')
              return (
                <li key={id} className="flex items-center gap-3 py-2 text-sm">
                  <div className="min-w-0 flex-1">
                    <p className="truncate font-medium">{name}</p>
                    <p className="truncate text-xs text-muted-foreground">
                      {form?.name} · <Moment value={created_at} />
                    </p>
                  </div>
                  <Button
                    size="sm"
                    loading={convert.isPending && convert.variables === id}
                    aria-label={t('forms.makeOf', 'Create a ticket from what {{name}} has sent', { name })}
                    onClick={() => make(id)}
                  >
                    {t('forms.make', 'Create ticket')}
                  </Button>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
