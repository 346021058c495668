/*
 * Shows a person their own released payslips, the latest pay day first, and opens one in a sheet
 * with its lines and a download. The query filters by workspace and user and reads at most 500
 * rows. Its inner join is what makes the user filter count: with a plain join, payslips of others
 * would stay in the answer with an empty employee. A click puts the row in state, and the sheet is
 * drawn from that row.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { MemberPage } from '~/shared/people/MemberPage'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { usePayslipFiles } from '~/modules/people/payroll/papers/usePayslipFiles'
import { PayslipLines } from '~/modules/people/payroll/run/PayslipLines'

/** Who runs HR may read all payslips: here only those of the person count. */
const ownPayslipsQuery = (workspaceId: string, userId: string) =>
  backendQuery(['payslips', workspaceId, 'own', userId], () =>
    backendClient
      .from('payslips')
      .select('*, employee:employees!inner(user_id)')
      .eq('workspace_id', workspaceId)
      .eq('employee.user_id', userId)
      .eq('is_released', true)
      .order('pay_day', { ascending: false })
      .limit(500),
  )

type OwnPayslip = AnswerOf<typeof ownPayslipsQuery>[number]

/** What the person was paid, the latest first. */
export function OwnPayslipsScreen() {
  const { t, i18n } = useTranslation('payroll')
  // Holds the row as it was when it was clicked. If the list is read again while the sheet is
  // open, the sheet keeps showing the earlier row until it is opened anew.
  const [opened, setOpened] = useState<OwnPayslip>()
  // The hook is called in the screen and not in the sheet, so closing the sheet during a download
  // does not unmount it.
  const { one } = usePayslipFiles()
  // Names the slip in the list and in the title of the sheet. The pay day can be null, and a dash
  // then takes its place.
  const nameOf = ({ pay_day }: OwnPayslip) => (pay_day ? writeDay(pay_day, i18n.language) : '—')
  // Each amount is written in the currency of its own slip, so slips in different currencies can
  // stand in one list.
  return (
    <MemberPage title={t('payslips', 'Payslips')}>
      <QueryView
        query={useQuery(ownPayslipsQuery(useWorkspaceId(), useUserId()))}
        errorTitle={t('own.failed', 'Your payslips could not be loaded')}
        empty={
          <EmptyState
            icon={ReceiptText}
            title={t('own.empty', 'No payslips yet')}
            text={t('own.use', 'They appear here once you are paid')}
          />
        }
      >
        {(slips) => (
          <ul className="divide-y rounded-lg border bg-card">
            {slips.map((slip) => (
              <li key={slip.id}>
                <button
                  type="button"
                  onClick={() => setOpened(slip)}
                  className="ring-inset-focus flex w-full items-center gap-3 rounded-lg px-4 py-3 text-start text-sm hover:bg-hover"
                >
                  <span className="min-w-0 flex-1 font-medium">{nameOf(slip)}</span>
                  <bdi className="tnum font-medium">{writeExactly(slip.net_pay, slip.currency, i18n.language)}</bdi>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {opened && (
        <Sheet
          title={nameOf(opened)}
          onClose={() => setOpened(undefined)}
          footer={
            <Button icon={Download} loading={one.isPending} onClick={() => one.mutate({ slip: opened })}>
              {t('download', 'Download')}
            </Button>
          }
        >
          <div className="px-5 py-4">
            <PayslipLines slip={opened} />
          </div>
        </Sheet>
      )}
    </MemberPage>
  )
}
