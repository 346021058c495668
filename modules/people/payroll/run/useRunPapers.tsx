import { Download, Landmark, Send } from 'lucide-react'
import { useState } from 'react'
import { isAustralian } from '~/modules/people/payroll/isAustralian'
import { BankFileDialog } from '~/modules/people/payroll/papers/BankFileDialog'
import { usePayslipFiles } from '~/modules/people/payroll/papers/usePayslipFiles'
import { useStpFilings } from '~/modules/people/payroll/papers/useStpFilings'
import type { PayRun } from '~/modules/people/payroll/payrollData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** What leaves the product with a run: payslips, the file for the bank, and the declaration to the tax office. */
export function useRunPapers(run: PayRun) {
  const { t } = useTranslation('payroll')
  const [isBankOpen, setBankOpen] = useState(false)
  const { all } = usePayslipFiles()
  const { latestByPayRun, fileStp } = useStpFilings()
  const filing = latestByPayRun.get(run.id)
  const isApproved = ['approved', 'processing', 'paid'].includes(run.status)
  const isThere = isApproved && isAustralian(run.company)
  const entries: MenuEntry[] = [
    run.calculated_at !== null && {
      label: t('downloadAll', 'Download all payslips'),
      icon: Download,
      onSelect: () => all.mutate(run),
    },
    isThere && { label: t('bank.title', 'Bank file'), icon: Landmark, onSelect: () => setBankOpen(true) },
    isThere &&
      (!filing || filing.status === 'failed') && {
        label: t('stp.file', 'File'),
        text: t('stp.fileText', 'Declares this run to the tax office'),
        icon: Send,
        onSelect: () => fileStp.mutate({ pay_run_id: run.id }),
      },
  ]
  return {
    entries,
    isWriting: all.isPending || fileStp.isPending,
    dialog: isBankOpen && <BankFileDialog run={run} onClose={() => setBankOpen(false)} />,
  }
}
