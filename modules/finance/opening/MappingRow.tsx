/*
 * Shows one account row from an imported file with what will become of it: put on an existing
 * account, made into a new one, or left out. The row holds no state. Its parent decides whether it
 * is open, and each edit sends up a full copy of the mapping with the same id, by which the parent
 * finds the one to replace.
 */
import { Pencil } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AccountPicker } from '~/modules/finance/services/AccountPicker'
import { accountName, accountTypeKeys, accountTypes, type Account } from '~/packages/core/reports/accounts'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { classes } from '~/shared/ui/classes'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { AccountMapping, OpeningLine } from './openingBalances'

type Props = {
  mapping: AccountMapping
  /**
   * Undefined when the mapping yields no line, in which case no amounts are shown.
   */
  line: OpeningLine | undefined
  accounts: Account[]
  isOpen: boolean
  onToggle: () => void
  onChange: (mapping: AccountMapping) => void
}

/** A row of the file and what becomes of it. Its fields open below it. */
export function MappingRow({ mapping, line, accounts, isOpen, onToggle, onChange }: Props) {
  const { t } = useTranslation('finance')
  // coaId has two uses: the id of the chosen account when mapping, and the id meant for the new
  // account when creating.
  const { fileRow, action, coaId, createData } = mapping
  // Undefined when coaId matches none of the accounts, as with an id made for a new account.
  const account = accounts.find(({ id }) => id === coaId)
  // Looked up for every action, so createData needs a valid account type even when the row is
  // mapped or skipped.
  const typeName = accountTypes[createData.account_type].label
  // A mapped row whose account is not found asks for a choice, so an unfinished row can be seen
  // without opening it.
  const outcome =
    action === 'skip'
      ? t('mapping.skipped', 'Left out')
      : action === 'map'
        ? account
          ? accountName(account)
          : t('entry.noAccount', 'Choose an account')
        : t('mapping.new', 'New: {{account}}, {{type}}', {
            account: accountName(createData),
            type: t(typeName.key, typeName.english),
          })
  const { write } = useLedgerAmounts()
  // Merges one changed field into the draft, so typing a new number keeps the name and type.
  const create = (part: Partial<AccountMapping['createData']>) =>
    onChange({ ...mapping, createData: { ...createData, ...part } })
  // Changes the action and leaves createData alone, so a draft survives a switch to an existing
  // account and back.
  const act = (next: AccountMapping['action']) => {
    // An account that exists keeps its id, a new one needs its own.
    const id = next === 'create' && account ? crypto.randomUUID() : coaId
    // Say the row is mapped to an existing account. Choosing a new account replaces coaId with a
    // fresh UUID. Going back to an existing one keeps that UUID, which matches no account, so the
    // picker is empty. Choosing new once more keeps the UUID, since no account was found for it.
    onChange({ ...mapping, action: next, coaId: id })
  }
  // Wide screens show debit and credit in separate columns and leave a zero blank. Narrow ones
  // show a single figure, debit less credit, so a credit of 250 appears as -250. Skipped rows show
  // no amounts. The note on direct costs is outside the part that opens, so it is visible on a
  // closed row too. Clearing the account picker changes nothing, because a null id is ignored.
  return (
    <li className={classes('border-b border-border/70 text-sm', isOpen && 'bg-muted')}>
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={onToggle}
        className="ring-inset-focus grid min-h-9 w-full grid-cols-[1fr_auto] items-center gap-x-3 px-2 py-1 text-start hover:bg-hover sm:grid-cols-[minmax(0,1fr)_minmax(0,1.2fr)_7rem_7rem_auto]"
      >
        <span className={classes('truncate', action === 'skip' && 'text-muted-foreground line-through')}>
          <span className="tnum me-2 text-muted-foreground">{fileRow.rawCode}</span>
          {fileRow.rawName}
        </span>
        <span className="truncate font-medium max-sm:order-last max-sm:text-xs">{outcome}</span>
        <span className="tnum text-end max-sm:hidden">
          {action !== 'skip' && line && line.debit !== 0 && write(line.debit)}
        </span>
        <span className="tnum text-end max-sm:hidden">
          {action !== 'skip' && line && line.credit !== 0 && write(line.credit)}
        </span>
        <Pencil size={14} className="text-subtle-foreground max-sm:justify-self-end" aria-hidden />
        {action !== 'skip' && line && (
          <span className="tnum order-last text-end text-xs sm:hidden">{write(line.debit - line.credit)}</span>
        )}
      </button>
      {action === 'create' && createData.account_type === 'direct_cost' && (
        <p className="px-2 pb-2 text-xs text-amber-text">
          {t('mapping.directCost', 'The profit and loss leaves direct costs out. Choose Expense if it should count.')}
        </p>
      )}
      {isOpen && (
        <div className="grid gap-3 px-2 pt-1 pb-4 sm:grid-cols-2">
          <SegmentedRadioGroup
            size="sm"
            hideLabel
            label={t('mapping.action', 'What to do with it')}
            options={[
              { value: 'map', label: t('mapping.map', 'Existing account') },
              { value: 'create', label: t('mapping.create', 'New account') },
              { value: 'skip', label: t('mapping.skip', 'Leave out') },
            ]}
            value={action}
            onChange={act}
          />
          {action === 'map' && (
            <AccountPicker
              size="sm"
              hideLabel
              label={t('accountName', 'Account')}
              value={account?.id ?? null}
              onChange={(id) => id && onChange({ ...mapping, coaId: id })}
            />
          )}
          {action === 'create' && (
            <div className="grid grid-cols-[5rem_1fr] gap-2 sm:col-span-2 sm:grid-cols-[6rem_1fr_12rem]">
              <TextField
                size="sm"
                label={t('code', 'Number')}
                value={createData.code}
                onChange={(code) => create({ code })}
              />
              <TextField
                size="sm"
                label={t('name', 'Name')}
                value={createData.name}
                onChange={(name) => create({ name })}
              />
              <Select
                size="sm"
                label={t('kind', 'Type')}
                options={accountTypeKeys.map((value) => ({
                  value,
                  label: t(accountTypes[value].label.key, accountTypes[value].label.english),
                }))}
                value={createData.account_type}
                onChange={(account_type) => create({ account_type })}
              />
            </div>
          )}
        </div>
      )}
    </li>
  )
}
