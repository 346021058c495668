/*
 * Shows the payroll rules of a workspace, with a lookup of how far a country is covered and two
 * exports. The rules come from one query, are written as rows, and open in a single dialog for new
 * and existing ones, steered by the state opened. Deleting goes through a mutation that refreshes
 * the table afterwards. Coverage keeps its own country and loads its own jurisdictions, so it does
 * not depend on the rules.
 */
import { writePercent } from '~/packages/core/languages/writePercent'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Download, Plus, Scale } from 'lucide-react'
import { useState } from 'react'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { usePlatformTaxJurisdictions } from '~/modules/people/services/usePlatformTaxJurisdictions'
import { countryOptions, readCountry } from '~/packages/core/countries'
import { currencyOfCountry } from '~/packages/core/currencyOfCountry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { deleteRow } from '~/shared/records/changeRow'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { getJurisdictionCoverage } from './coverage'
import { getCurrencySymbol } from './currencySymbol'
import { RuleDialog } from './RuleDialog'
import { ruleCategories } from './ruleCategories'
import { usePayrollExports } from './usePayrollExports'

/**
 * Sorted by country and then by name, which is also the order on screen, and cut off at 1000
 * rules.
 */
const rulesQuery = (workspaceId: string) =>
  backendQuery(['payroll_compliance_rules', workspaceId], () =>
    backendClient
      .from('payroll_compliance_rules')
      .select()
      .eq('workspace_id', workspaceId)
      .order('country')
      .order('rule_name')
      .limit(1000),
  )
/**
 * Taken from the answer of the query, so a change to what it selects shows up as a type error
 * wherever a rule is used.
 */
export type PayrollRule = AnswerOf<typeof rulesQuery>[number]

/** Rules to keep in mind when people are paid, how far countries are covered, and files for whoever checks. */
export function ComplianceScreen() {
  const { t, i18n } = useTranslation('payroll')
  // Undefined keeps the dialog closed, 'new' opens it without a rule, and a rule opens it for
  // editing.
  const [opened, setOpened] = useState<PayrollRule | 'new'>()
  const refresh = useTableRefresh()
  const { audit, forecast } = usePayrollExports()
  // The refresh waits for success, so a rule leaves the list only after it was deleted; on failure
  // the list stays as it was.
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('payroll_compliance_rules', id),
    onSuccess: () => refresh('payroll_compliance_rules'),
    meta: { failureTitle: t('rule.notDeleted', 'The rule could not be deleted') },
  })
  // Looked up by any string, as a stored category need not be among them; textOf then leaves the
  // label out.
  const categories = useTextOptions<string>(ruleCategories)
  // The symbol is used only where the currency is that of the rule's country. A threshold in euros
  // on a rule for the United States goes through writeExactly with its own currency, as a dollar
  // sign would be wrong there.
  const amountOf = (amount: number, { country_code, currency }: PayrollRule) =>
    currency === currencyOfCountry(country_code)
      ? getCurrencySymbol(country_code) + amount.toLocaleString(i18n.language)
      : writeExactly(amount, currency, i18n.language)
  const textOf = (rule: PayrollRule) => {
    const { country_code, category, rate, threshold, description } = rule
    // Rate and threshold are tested against null and not for truth, so a 0 is still written.
    // Whatever is missing ends up false, null or undefined and is filtered out before the join, so
    // a rule with just a country and a rate shows those two with one dot between them.
    return [
      country_code,
      categories.find(({ value }) => value === category)?.label,
      rate !== null && writePercent(rate, i18n.language),
      threshold !== null && t('rule.from', 'from {{amount}}', { amount: amountOf(threshold, rule) }),
      description,
    ]
      .filter(Boolean)
      .join(' · ')
  }
  // Used twice, in the actions of the page and in the empty state, so both open the same dialog.
  const add = <HeaderButton icon={Plus} label={t('rule.new', 'New Rule')} onClick={() => setOpened('new')} />
  return (
    <PayrollPage actions={add}>
      <div className="flex flex-wrap items-end gap-3 border-b px-4 py-4 md:px-6">
        <Coverage />
        <span className="flex-1" />
        <Button icon={Download} loading={audit.isPending} onClick={() => audit.mutate()}>
          {t('export.audit', 'Audit trail')}
        </Button>
        <Button icon={Download} loading={forecast.isPending} onClick={() => forecast.mutate()}>
          {t('export.forecast', 'Forecast of labor costs')}
        </Button>
      </div>
      <QueryView
        query={useQuery(rulesQuery(useWorkspaceId()))}
        errorTitle={t('rule.failed', 'The rules could not be loaded')}
        empty={
          <EmptyState
            icon={Scale}
            title={t('rule.empty', 'No rules yet')}
            text={t('rule.use', 'Note what the law of a country requires, such as a minimum wage')}
            actions={add}
          />
        }
      >
        {(rules) => (
          <ul className="divide-y border-b md:px-2">
            {rules.map((rule) => (
              <SetupRow
                key={rule.id}
                name={`${rule.rule_name}, ${readCountry(rule.country, i18n.language)}`}
                text={textOf(rule)}
                onEdit={() => setOpened(rule)}
                onDelete={() => remove.mutate(rule.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {opened && <RuleDialog rule={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />}
    </PayrollPage>
  )
}

function Coverage() {
  const { t, i18n } = useTranslation('payroll')
  // While no country is chosen, Combobox gets null and the answer stays hidden.
  const [country, setCountry] = useState('')
  // While these load, own may be empty and the country would look less covered than it is, so the
  // answer waits until isLoading ends.
  const { jurisdictions, isLoading } = usePlatformTaxJurisdictions()
  // A country may have several jurisdictions, so the two facts below are about the whole group.
  const own = jurisdictions.filter(({ country_code }) => country_code === country)
  // One jurisdiction with brackets is enough: of two, one with none and one with three, the second
  // makes this true. The array check comes first, as a stored value of another shape has no
  // brackets to count.
  const hasScale = own.some(({ brackets }) => Array.isArray(brackets) && brackets.length > 0)
  // Jurisdictions without brackets make hasPayrollJurisdiction true and isFullyPopulated false,
  // and no jurisdiction makes both false. This runs before a country is chosen, too, but its level
  // is not shown then.
  const { level } = getJurisdictionCoverage({
    countryCode: country,
    isFullyPopulated: hasScale,
    hasPayrollJurisdiction: own.length > 0,
  })
  // level is used as the key, so each level that getJurisdictionCoverage can give needs its words
  // here.
  const words = {
    full: t('coverage.full', 'Pay and books are covered'),
    accounting_only: t('coverage.books', 'Only the books are covered'),
    unsupported: t('coverage.none', 'Not covered yet'),
  }
  return (
    <div className="flex flex-wrap items-end gap-3">
      <div className="w-64">
        <Combobox
          label={t('coverage.title', 'How far is a country covered?')}
          options={countryOptions(i18n.language)}
          value={country || null}
          onChange={(next) => setCountry(next ?? '')}
        />
      </div>
      {country && !isLoading && (
        <p aria-live="polite" className="pb-2 text-sm font-medium">
          {words[level]}
        </p>
      )}
    </div>
  )
}
