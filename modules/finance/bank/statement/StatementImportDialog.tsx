import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BankAccount } from '~/modules/finance/bank/bankData'
import { Dialog } from '~/shared/ui/Dialog'
import { StatementView } from './StatementView'
import { useStatement } from './useStatement'

type Props = { account: Pick<BankAccount, 'id' | 'account_name' | 'currency'>; onClose: () => void }

/** Brings a statement into an account that is there. */
export function StatementImportDialog({ account, onClose }: Props) {
  const { t } = useTranslation('bank')
  const statement = useStatement(account, onClose)
  return (
    <Dialog
      size="lg"
      title={t('statement.title', 'Import Statement')}
      text={account.account_name}
      action={statement.action}
      onClose={onClose}
    >
      <StatementView statement={statement} currency={account.currency} />
    </Dialog>
  )
}
