import { taxCategoryName } from '~/modules/people/services/tax/taxCategory'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { isAustralian } from '~/modules/people/payroll/isAustralian'
import { PayAccountDialog } from '~/modules/people/payroll/papers/AccountDialog'
import { payCycles } from '~/modules/people/payroll/payroll'
import { superFundsQuery } from '~/modules/people/payroll/super/superData'
import { taxCategoriesQuery } from '~/modules/people/payroll/tax/taxData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import type { PartProps } from '~/shared/nav/feature'
import { changeRow } from '~/shared/records/changeRow'
import { ChoiceProperty, NumberProperty, TextProperty } from '~/shared/records/properties'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { PropertyList } from '~/shared/ui/PropertyList'

const settingsQuery = (workspaceId: string, id: string) =>
  backendQuery(['employees', workspaceId, 'pay settings', id], () =>
    backendClient
      .from('employees')
      .select(
        'id, legal_name, pay_frequency, tax_category, super_fund_id, super_member_number, super_rate_override, company:equity_entities(country, jurisdiction)',
      )
      .eq('workspace_id', workspaceId)
      .eq('id', id)
      .limit(1),
  )
type PaySettingsOf = AnswerOf<typeof settingsQuery>[number]
type Changes = Partial<Omit<PaySettingsOf, 'id' | 'legal_name' | 'company'>>

const all = 'all'

/** By what pay runs work out somebody's pay, beside the salary. */
export function PaySettings({ recordId }: PartProps) {
  const { t } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const { data: [person] = [] } = useQuery(settingsQuery(workspaceId, recordId))
  const { data: known = [] } = useQuery(taxCategoriesQuery(workspaceId))
  const cycles = [{ value: all, label: t('person.allRuns', 'All runs of the company') }, ...useTextOptions(payCycles)]
  const { mutateAsync: save } = useMutation({
    mutationFn: (changes: Changes) => changeRow('employees', recordId, changes),
    onSettled: () => refresh('employees', 'pay_runs'),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  if (!person) return null
  const categories = [...new Set(['resident', person.tax_category, ...known.map(({ category }) => category)])]
  return (
    <section aria-labelledby="pay-settings" className="mt-6 border-t pt-4">
      <h2 id="pay-settings" className="mb-2 text-sm font-semibold">
        {t('person.title', 'In pay runs')}
      </h2>
      <PropertyList>
        <ChoiceProperty
          label={t('person.cycle', 'Paid in')}
          options={cycles}
          value={person.pay_frequency ?? all}
          show={(cycle) => cycles.find(({ value }) => value === cycle)?.label}
          save={(cycle) => save({ pay_frequency: cycle === all ? null : cycle })}
        />
        <ChoiceProperty
          label={t('person.category', 'Taxed as')}
          options={categories.map((value) => ({ value, label: taxCategoryName(value, t) }))}
          value={person.tax_category}
          show={(category) => taxCategoryName(category, t)}
          save={(category) => save({ tax_category: category ?? 'resident' })}
        />
        {isAustralian(person.company) && <SuperSettings person={person} save={save} />}
      </PropertyList>
      {isAustralian(person.company) && <Account person={person} />}
    </section>
  )
}

function SuperSettings({ person, save }: { person: PaySettingsOf; save: (changes: Changes) => Promise<unknown> }) {
  const { t } = useTranslation('payroll')
  const { data: funds = [] } = useQuery(superFundsQuery(useWorkspaceId()))
  return (
    <>
      <ChoiceProperty
        label={t('person.fund', 'Fund')}
        options={funds.map(({ id, fund_name }) => ({ value: id, label: fund_name }))}
        value={person.super_fund_id}
        show={(id) => funds.find((one) => one.id === id)?.fund_name}
        save={(super_fund_id) => save({ super_fund_id })}
      />
      <TextProperty
        label={t('person.member', 'Member number')}
        value={person.super_member_number}
        save={(super_member_number) => save({ super_member_number })}
      />
      <NumberProperty
        label={t('person.rate', 'Contribution')}
        unit=" %"
        min={0}
        max={100}
        decimals={2}
        none={t('person.lawful', 'As the law requires')}
        value={person.super_rate_override}
        save={(super_rate_override) => save({ super_rate_override })}
      />
    </>
  )
}

function Account({ person }: { person: PaySettingsOf }) {
  const { t } = useTranslation('payroll')
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="mt-3">
      <Button size="sm" onClick={() => setOpen(true)}>
        {t('account.open', 'Bank account')}
      </Button>
      {isOpen && (
        <PayAccountDialog
          of={{ owner: 'employee', id: person.id, name: person.legal_name }}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  )
}
