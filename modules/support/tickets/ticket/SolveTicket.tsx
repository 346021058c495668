import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSupportTicketMutations } from '~/modules/support/tickets/useSupportTicketMutations'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import type { TicketDetail } from './ticketDetail'

/** Solves a ticket, with a line on how if somebody has one. */
export function SolveTicket({ ticket, onClose }: { ticket: TicketDetail; onClose: () => void }) {
  const { t } = useTranslation('support')
  const { change } = useSupportTicketMutations()
  const former = jsonText(jsonObject(ticket.custom_fields).resolution_notes)
  const [notes, setNotes] = useState(former)
  const solve = () => {
    const custom_fields = notes.trim() === former ? undefined : { resolution_notes: notes.trim() || null }
    change.mutate({ changes: [{ id: ticket.id, status: 'resolved', ...(custom_fields && { custom_fields }) }] })
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={t('resolve', 'Resolve')}
      action={{ label: t('resolve', 'Resolve'), onClick: solve }}
      onClose={onClose}
    >
      <TextField
        label={t('howSolved', 'How was it solved?')}
        help={
          // Customers elsewhere see no tickets.
          ticket.channel === 'application' || ticket.channel === 'internal'
            ? t('howSolvedHelp', 'The customer reads it with the ticket')
            : t('howSolvedForTeam', 'Your team reads it with the ticket')
        }
        autoComplete="off"
        value={notes}
        onChange={setNotes}
      />
    </Dialog>
  )
}
