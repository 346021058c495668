/*
 * Shows a form that gives one person or a team a commission on an invoice. The outer component
 * loads the workspace's rules and staff, and the form takes its starting percent, amount and
 * trigger from those rules. The chosen mode narrows the staff to a list of people. Submitting
 * hands that list to the mutation, where sharesOf divides amount and percent and insertCommissions
 * writes the rows.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { commissionOn, payoutTriggers, sharesOf, type PayoutTrigger, type Staff } from './commissions'
import { commissionSettingsQuery, commissionStaffQuery, insertCommissions } from './commissionsData'

/** Gives a part of an invoice to whoever sold it: one person, or a team. */
export function CommissionAllocationDialog({ invoice, onClose }: { invoice: WholeInvoice; onClose: () => void }) {
  const workspaceId = useWorkspaceId()
  const { data: rules } = useQuery(commissionSettingsQuery(workspaceId))
  const { data: staff } = useQuery(commissionStaffQuery(workspaceId))
  // Nothing is drawn until both queries have data. The form reads the rules only for its initial
  // state, so it must not mount earlier, and a later refetch does not overwrite what was typed.
  return rules && staff && <Form invoice={invoice} rules={rules} staff={staff} onClose={onClose} />
}

type Props = {
  invoice: WholeInvoice
  rules: { default_percent: number; payout_trigger: string }
  staff: Staff[]
  onClose: () => void
}

function Form({ invoice, rules, staff, onClose }: Props) {
  const { t, i18n } = useTranslation('hr')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const currency = invoice.currency ?? 'USD'
  // Missing parts count as 0. A subtotal of 1000 with a discount of 100 gives 900, and a default
  // of 10 percent then starts the amount at 90.
  const net = (invoice.subtotal ?? 0) - (invoice.discount_amount ?? 0)
  const [mode, setMode] = useState<'staff' | 'team'>('staff')
  // Person and team have their own state, so each choice survives a switch of the mode.
  const [employeeId, setEmployeeId] = useState<string | null>(null)
  const [team, setTeam] = useState<string | null>(null)
  const [percent, setPercent] = useState<number | null>(rules.default_percent)
  const [amount, setAmount] = useState<number | null>(commissionOn(net, rules.default_percent, currency))
  const [trigger, setTrigger] = useState(rules.payout_trigger as PayoutTrigger)
  // Staff without a department add nothing here, and the set drops repeats: Support, null, Sales,
  // Sales becomes Sales, Support.
  const teams = [...new Set(staff.flatMap(({ department }) => department ?? []))].toSorted()
  const save = useMutation({
    mutationFn: (people: Staff[]) => {
      // The button is off while the amount is null or 0. The percent can still be null: clearing
      // it sets the amount to 0, and an amount typed afterwards is saved with 0 percent.
      const whole = { amount: amount ?? 0, percent: percent ?? 0, currency }
      // The team may still be set after a switch back to one person, so the mode decides whether
      // the shares carry its label. An amount of 90 at 10 percent for two people becomes 45 and 5
      // percent each.
      const shares = sharesOf(people, mode === 'team' ? team : null, whole)
      return insertCommissions({ workspaceId, invoiceId: invoice.id, currency, trigger, shares })
    },
    onSuccess: () => {
      // The short key matches the cached commissions of every invoice. The dialog closes without
      // waiting for the refetch; after a failure it stays open with its input.
      void queryClient.invalidateQueries({ queryKey: ['invoice_commissions'] })
      onClose()
    },
    meta: { failureTitle: t('commissions.notSaved', 'The commission could not be saved') },
  })
  // The check that a team is picked matters: without it, a null team would equal the null
  // department of staff who belong to none, and all of them would be chosen.
  const chosen = staff.filter(({ id, department }) =>
    mode === 'staff' ? id === employeeId : team && department === team,
  )
  // The hint to pick somebody waits for the first attempt to submit, then goes away as soon as the
  // choice matches someone.
  const [isTried, setTried] = useState(false)
  const isMissing = isTried && chosen.length === 0
  const submit = () => {
    setTried(true)
    if (chosen.length > 0) save.mutate(chosen)
  }
  return (
    <Dialog
      title={t('commissions.title', 'Give Commission')}
      text={t('commissions.base', '{{number}} brings {{amount}} without tax', {
        number: invoice.invoice_number,
        amount: writeExactly(net, currency, i18n.language),
      })}
      action={{
        label: t('commissions.give', 'Give commission'),
        onClick: submit,
        loading: save.isPending,
        disabled: !amount,
      }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <SegmentedRadioGroup
            hideLabel
            label={t('commissions.who', 'Who gets it')}
            options={[
              { value: 'staff', label: t('commissions.person', 'One person') },
              { value: 'team', label: t('commissions.team', 'A team') },
            ]}
            value={mode}
            onChange={setMode}
          />
        </div>
        <div className="sm:col-span-2">
          {mode === 'staff' ? (
            <Combobox
              label={t('commissions.staffMember', 'Staff member')}
              options={staff.map(({ id, name, department }) => ({
                value: id,
                label: name,
                note: department ?? undefined,
                face: {},
              }))}
              value={employeeId}
              onChange={setEmployeeId}
              problem={isMissing ? t('commissions.pickStaff', 'Pick a staff member') : undefined}
            />
          ) : (
            <Select
              label={t('commissions.team', 'A team')}
              options={teams.map((name) => ({ value: name, label: name }))}
              value={team}
              onChange={setTeam}
              problem={
                !isMissing
                  ? undefined
                  : team
                    ? t('commissions.teamEmpty', 'That team has no active members')
                    : t('commissions.pickTeam', 'Pick a team')
              }
            />
          )}
        </div>
        <NumberField
          label={t('commissions.percent', 'Share')}
          unit="%"
          min={0}
          max={100}
          value={percent}
          onChange={(next) => {
            setPercent(next)
            // A new percent replaces the amount, even one typed by hand: 15 percent of 900 makes
            // it 135. Typing an amount leaves the percent alone.
            setAmount(commissionOn(net, next ?? 0, currency))
          }}
        />
        <MoneyField
          min={0}
          label={t('commissions.amount', 'Amount')}
          currency={currency}
          value={amount}
          onChange={setAmount}
        />
        <div className="sm:col-span-2">
          <Select
            label={t('commissions.payable', 'Payable')}
            options={Object.entries(payoutTriggers).map(([value, { key, english }]) => ({
              value: value as PayoutTrigger,
              label: t(key, english),
            }))}
            value={trigger}
            onChange={setTrigger}
          />
        </div>
      </div>
    </Dialog>
  )
}
