/*
 * Asks the server for the bank file of a pay run, then either saves it to the device or shows what
 * stands in the way. A refusal arrives as the data of a successful mutation and not as an error,
 * so the dialog can name the person and the problem and open the account concerned. Closing the
 * account resets the mutation, and the person can try again.
 */
import { useMutation } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import type { PayRun } from '~/modules/people/payroll/payrollData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { PayAccountDialog } from './AccountDialog'

/** The server names the field that is wrong. */
function useProblemWords() {
  const { t } = useTranslation('payroll')
  // The first match wins, so the order of the tests counts when a text names several fields. A
  // problem that fits none of them is shown as the server wrote it.
  return (problem = '') =>
    problem.includes('bankMnemonic')
      ? t('bank.noLetters', 'Add the three letters of the bank, such as WBC')
      : problem.includes('apcaUserId')
        ? t('bank.noEntryNumber', 'Add the direct entry number that you have from your bank')
        : /bsb|accountNumber/i.test(problem)
          ? t('bank.noAccount', 'Add the BSB and the number of the account')
          : // Nothing is left of a name without Latin letters.
            /userName|accountTitle|remitterName/.test(problem)
            ? `${t('account.noName', 'Enter the account name')} (A–Z)`
            : problem
}

/** The payments of a run as a file for the bank. What is wrong is named, with the way to mend it. */
export function BankFileDialog({ run, onClose }: { run: PayRun; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const wordsOf = useProblemWords()
  const [isMending, setMending] = useState(false)
  const download = useMutation({
    mutationFn: async () => {
      const { text, name, problem, person, employeeId } = await callFunction('direct-entry-file', { payRunId: run.id })
      // Compares with undefined, so even an empty text would count as a file. Only an answer
      // without any text is treated as a refusal.
      if (text === undefined) return { problem, person: person ?? '', employeeId }
      await saveBlobToDevice(new Blob([text], { type: 'text/plain' }), name ?? 'payroll.aba')
      onClose()
      return undefined
    },
    meta: { failureTitle: t('bank.failed', 'The bank file could not be written') },
  })
  // Undefined before the first try, after a file was saved and after a reset. A new try clears it
  // too, so the old warning goes while the request runs.
  const wrong = download.data
  const company = { owner: 'entity' as const, id: run.company?.id ?? '', name: run.company?.entity_name ?? '' }
  if (isMending) {
    // A refusal that names an employee leads to the account of that person. Otherwise, also before
    // any try, the button opens the account of the company.
    const person = wrong?.employeeId && { owner: 'employee' as const, id: wrong.employeeId, name: wrong.person }
    const close = () => {
      setMending(false)
      // What was wrong may be mended.
      download.reset()
    }
    // Takes the place of this dialog instead of lying on top of it. The component stays mounted,
    // so the refusal is still known while the account is edited.
    return <PayAccountDialog of={person || company} onClose={close} />
  }
  return (
    <Dialog
      title={t('bank.title', 'Bank file')}
      text={t('bank.text', 'Your bank takes all payments of this run from one file (ABA).')}
      onClose={onClose}
      action={{
        label: t('bank.download', 'Download bank file'),
        loading: download.isPending,
        onClick: () => download.mutate(),
      }}
      footer={
        <Button onClick={() => setMending(true)}>
          {wrong ? t('bank.mend', 'Edit account') : t('bank.company', 'Company account')}
        </Button>
      }
    >
      {wrong && (
        <p role="alert" className="flex items-start gap-2 rounded-md bg-amber-soft px-3 py-2.5 text-sm text-amber-text">
          <TriangleAlert size={16} aria-hidden className="mt-0.5 shrink-0" />
          <span>
            <b className="font-semibold">{wrong.person}</b> · {wordsOf(wrong.problem)}
          </span>
        </p>
      )}
    </Dialog>
  )
}
