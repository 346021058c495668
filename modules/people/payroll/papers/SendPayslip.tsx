/*
 * Asks the server to mail one payslip, along with a message that may stay empty. The request
 * carries the id of the slip but no address; the answer says where it went, and the toast shows
 * that.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { Payslip } from '~/modules/people/payroll/payrollData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'

/** Mails a payslip to its person, with a few words if somebody wants to. */
export function SendPayslip({ slip, onClose }: { slip: Payslip; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const refresh = useTableRefresh()
  const [personalMessage, setMessage] = useState('')
  const send = useMutation({
    mutationFn: () => callFunction('send-payslip', { payslipId: slip.id, personalMessage }),
    // The toast and the closing come before the refresh, so nobody waits for the list to be read
    // again. This handler belongs to the mutation itself and so runs to its end even though
    // closing may unmount the dialog.
    onSuccess: async ({ recipient_email: email }) => {
      showToast({ title: t('payslipSentToEmployee', 'Payslip sent to {{email}}', { email }) })
      onClose()
      await refresh('payslips')
    },
    meta: { failureTitle: t('payslipNotSent', 'The payslip could not be sent') },
  })
  return (
    <Dialog
      size="sm"
      title={t('sendPayslip', 'Send payslip')}
      text={t('sendPayslipText', '{{name}} gets it as a file, and can also read it in My HR.', {
        name: slip.employee_name,
      })}
      onClose={onClose}
      action={{ label: t('sendPayslip', 'Send payslip'), loading: send.isPending, onClick: () => send.mutate() }}
    >
      <Textarea label={t('personalMessage', 'Message')} value={personalMessage} onChange={setMessage} />
    </Dialog>
  )
}
