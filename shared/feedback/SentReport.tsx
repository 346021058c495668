import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import type { FeedbackPlace } from './supportRequest'
import type { SentTicket } from './useSubmitSupportTicket'

type Props = SentTicket & { place: FeedbackPlace; onClose: () => void }

/** Says that a report has arrived, and where its answer will stand. */
export function SentReport({ ticketNumber, lostFiles, place, onClose }: Props) {
  const { t } = useTranslation('feedback')
  const navigate = useNavigate()
  const open = () => {
    onClose()
    void navigate('/settings/tickets')
  }
  return (
    <Dialog
      size="sm"
      title={
        place === 'team'
          ? t('ticketCreated', 'Ticket {{number}} created', { number: ticketNumber })
          : t('sent', 'Your report has arrived')
      }
      onClose={onClose}
      footer={<Button onClick={open}>{t('openMine', 'Open My Support')}</Button>}
    >
      <p className="flex gap-3 text-sm">
        <CircleCheck size={20} className="shrink-0 text-green-text" aria-hidden />
        <span>
          {t('sentText', 'Its number is {{number}}. You can follow it under My Support.', {
            number: ticketNumber,
          })}
          {lostFiles > 0 && (
            <span className="mt-2 block text-red-text">
              {t('lostFiles', {
                count: lostFiles,
                defaultValue_one: '{{count}} file could not be attached.',
                defaultValue_other: '{{count}} files could not be attached.',
              })}
            </span>
          )}
        </span>
      </p>
    </Dialog>
  )
}
