/*
 * Edits the bank account of one employee or one company. The outer dialog reads the accounts of
 * the workspace and picks the one of this owner; the form is mounted only after that, so its first
 * values come from the account that was found. Saving goes through a server function, and the
 * accounts are read again before the dialog closes.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { type AccountOwner, payAccountsQuery } from './accountsData'

type Props = { of: AccountOwner; onClose: () => void }

/** The account to which somebody is paid, or from which a company pays. Its number is never shown again. */
export function PayAccountDialog({ of, onClose }: Props) {
  const { t } = useTranslation('payroll')
  const accounts = useQuery(payAccountsQuery(useWorkspaceId()))
  const title = t('account.of', 'Account of {{name}}', { name: of.name })
  // Covers both loading and a failed read, which QueryView shows; its child draws nothing because
  // the form takes over once there is data. Accounts that are already cached open the form at
  // once.
  if (!accounts.data) {
    return (
      <Dialog title={title} onClose={onClose}>
        <QueryView query={accounts} size="panel" skeleton={<Skeleton rows={3} size="panel" />}>
          {() => null}
        </QueryView>
      </Dialog>
    )
  }
  // The kind of owner decides which column is compared, so the id of an employee is not matched
  // against that of a company. Without a match this is undefined, and the form treats the account
  // as new.
  const known = accounts.data.find(
    ({ employee_id, entity_id }) => of.id === (of.owner === 'employee' ? employee_id : entity_id),
  )
  return <AccountForm of={of} title={title} known={known} onClose={onClose} />
}

/**
 * Carries just the last four digits of the number, which is why the form's number field starts
 * empty.
 */
type Known = {
  account_name: string
  branch_code: string
  last_four: string
  bank_mnemonic: string | null
  apca_user_id: string | null
}

function AccountForm({ of, title, known, onClose }: Props & { title: string; known?: Known }) {
  const { t } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Accepts 062-000, 062 000 and 062000, but not 62-000. Spaces around the value are ignored for
  // this test alone.
  const isBsb = (value: string) => /^\d{3}[\s-]?\d{3}$/.test(value.trim())
  // A new account starts with the owner's name. Each check gives a message, or false when the
  // field is fine. The number may stay empty only if an account is known.
  const form = useForm(
    {
      accountName: known?.account_name ?? of.name,
      branchCode: known?.branch_code ?? '',
      accountNumber: '',
      bankMnemonic: known?.bank_mnemonic ?? '',
      apcaUserId: known?.apca_user_id ?? '',
    },
    ({ accountName, branchCode, accountNumber }) => ({
      accountName: !accountName.trim() && t('account.noName', 'Enter the account name'),
      branchCode: !isBsb(branchCode) && t('account.noBsb', 'A BSB has 6 digits, such as 062-000'),
      accountNumber: !known && !accountNumber.trim() && t('account.noNumber', 'Enter the account number'),
    }),
  )
  const save = useMutation({
    mutationFn: () =>
      callFunction('save-payroll-account', { ...form.values, workspaceId, owner: of.owner, ownerId: of.id }),
    onSuccess: async () => {
      // No entry under `live` in feature.tsx names this key, so it is invalidated by hand. Waiting
      // for it keeps the button loading until the accounts are read again.
      await queryClient.invalidateQueries({ queryKey: ['payroll_bank_details'] })
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  // The last two fields are drawn for a company only, yet their values go along with each save.
  // For an employee they stay as they were loaded.
  const { field } = form
  return (
    <Dialog
      title={title}
      onClose={onClose}
      action={{
        label: t('account.save', 'Save account'),
        loading: save.isPending,
        onClick: () => {
          if (form.check()) save.mutate()
        },
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('accountName')} required label={t('account.name', 'Account name')} />
        <TextField {...field('branchCode')} required label="BSB" />
        <TextField
          {...field('accountNumber')}
          required={!known}
          label={t('account.number', 'Account number')}
          help={
            known &&
            t('account.kept', 'Leave it empty to keep the one that ends with {{digits}}', { digits: known.last_four })
          }
        />
        {of.owner === 'entity' && (
          <>
            <TextField
              {...field('bankMnemonic')}
              label={t('account.bank', 'Bank')}
              help={t('account.bankHelp', 'Its three letters, such as WBC')}
            />
            <TextField
              {...field('apcaUserId')}
              label={t('account.user', 'Direct entry number')}
              help={t('account.userHelp', 'Up to 6 digits, from your bank')}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
