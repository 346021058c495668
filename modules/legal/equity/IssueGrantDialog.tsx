import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AgreementChoice } from './agreements/AgreementChoice'
import { useGrantAgreement } from './agreements/useGrantAgreement'
import { defaultConditions, grantTypes } from './equity'
import { plansQuery, type ClassTotals, type EquityPlan } from './equityData'
import { GrantTerms } from './GrantTerms'
import { HolderPicker, useHolderId } from './HolderPicker'
import { equityToday } from './shares'
import { useRegister, useShareFormat, useSharePrice } from './useEquity'
import { useEquityGrants } from './useEquityGrants'
import { useNameOptions } from './useNameOptions'
import { plannedSteps, scheduleProblem } from './vesting'
import { VestingChart } from './VestingChart'

/** Where the shares come from: a pool, or a class without one. */
type Source = { id: string; label: string; classId: string; planId: string | null; left: number; price: number | null }

function sourcesOf(classes: ClassTotals[], plans: EquityPlan[]): Source[] {
  const pools = plans.flatMap(({ id, name, share_class_id, total_shares_reserved, shares_granted, exercise_price }) =>
    share_class_id
      ? [
          {
            id,
            label: name,
            classId: share_class_id,
            planId: id,
            left: total_shares_reserved - shares_granted,
            price: exercise_price,
          },
        ]
      : [],
  )
  const others = classes
    .toSorted((one, other) => Number(other.class_type === 'esop_pool') - Number(one.class_type === 'esop_pool'))
    .map(({ id, class_name, grantable, price_per_share }) => ({
      id,
      label: class_name,
      classId: id,
      planId: null,
      left: grantable,
      price: price_per_share,
    }))
  return [...pools, ...others]
}

const emptyGrant = () => ({
  source: null as string | null,
  holder: null as Option | null,
  grantee_email: '',
  grant_type: 'option',
  shares_granted: null as number | null,
  exercise_price: undefined as number | null | undefined,
  grant_date: equityToday() as string | null,
  vesting_start_date: equityToday() as string | null,
  cliff_months: 12 as number | null,
  vesting_months: 48 as number | null,
  expiration_date: null as string | null,
  notes: '',
  auto_generate_document: true,
  send_invite: true,
  /** Of the agreement, where somebody has chosen one. */
  language: undefined as string | undefined,
})

/** Shares vest from the day on which they were granted, unless somebody says otherwise. */
const grantedOn =
  (day: string | null) =>
  ({ grant_date, vesting_start_date }: ReturnType<typeof emptyGrant>) => ({
    grant_date: day,
    vesting_start_date: vesting_start_date === grant_date ? day : vesting_start_date,
  })

/** An address that was typed for one holder is none of another. */
const grantedTo = (holder: Option | null) => (values: ReturnType<typeof emptyGrant>) => ({
  holder,
  grantee_email: values.holder ? '' : values.grantee_email,
})

/** Awards shares that vest by and by. Its days and what the pool still holds are seen before anything is issued. */
export function IssueGrantDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { entityId, classes, currency, company } = useRegister()
  const plans = useQuery(plansQuery(entityId))
  const worth = useSharePrice()
  const { optionsOf } = useNameOptions()
  const { issueGrant } = useEquityGrants()
  const agreement = useGrantAgreement(company)
  const holderId = useHolderId()
  const [conditions, setConditions] = useState(() => defaultConditions(company?.jurisdiction || company?.country))
  const [hasTerms, setHasTerms] = useState(false)
  const sources = sourcesOf(classes.data ?? [], plans.data ?? [])
  const form = useForm(emptyGrant, (values) => {
    const problem = scheduleProblem({
      cliff_months: values.cliff_months ?? 0,
      total_months: values.vesting_months ?? 0,
    })
    return {
      source: sources.length === 0 && t('class.choose', 'Choose a share class'),
      holder: !values.holder && t('grant.whom', 'Choose who gets the shares'),
      shares_granted: !values.shares_granted && t('sharesMissing', 'Enter the number of shares'),
      vesting_months: problem === 'months' && t('grant.noMonths', 'Enter from 1 to 600 months'),
      expiration_date:
        values.expiration_date &&
        values.expiration_date <= (values.grant_date ?? equityToday()) &&
        t('grant.early', 'It expires before it begins'),
      cliff_months: problem === 'cliff' && t('grant.longCliff', 'The cliff is longer than the whole schedule'),
    }
  })
  const { values, field } = form
  const source = sources.find(({ id }) => id === values.source) ?? sources[0]
  // Options cost what a share is worth on that day, unless their pool says otherwise.
  const usual = source?.planId || worth.source !== 'valuation' ? source?.price : Number(worth.sharePrice.toFixed(4))
  const price = values.exercise_price === undefined ? (usual ?? null) : values.exercise_price
  // Nothing could be sent to somebody whose name was only just typed.
  const lacksAddress = values.holder !== null && !values.holder.keywords

  const terms = {
    grantee_email: values.grantee_email.trim() || null,
    grant_type: values.grant_type,
    shares_granted: values.shares_granted ?? 0,
    exercise_price: price,
    grant_date: values.grant_date ?? equityToday(),
    vesting_start_date: values.vesting_start_date ?? values.grant_date ?? equityToday(),
    vesting_schedule: { cliff_months: values.cliff_months ?? 0, total_months: values.vesting_months ?? 0 },
    conditions: { ...conditions },
  }

  const issue = async (id: string) => {
    if (!source || !values.holder) return
    await issueGrant.mutateAsync({
      ...terms,
      id,
      stakeholder_id: await holderId(values.holder),
      share_class_id: source.classId,
      plan_id: source.planId,
      expiration_date: values.expiration_date,
      notes: values.notes.trim() || null,
    })
    if (!values.auto_generate_document) return
    // The grant is issued by now: what fails from here on is made up for on its page.
    const isWritten = await agreement.write.mutateAsync({ grantId: id, language: values.language }).then(
      () => true,
      () => false,
    )
    if (isWritten && agreement.canSend && values.send_invite) {
      agreement.send.mutate({ grantId: id, envelopeId: crypto.randomUUID() })
    }
  }

  return (
    <CreateDialog
      title={t('grant.newTitle', 'New Grant')}
      action={t('grant.issue', 'Issue grant')}
      form={form}
      onCreate={issue}
      onAnother={() => form.reset('source', 'grant_date', 'vesting_start_date', 'cliff_months', 'vesting_months')}
      onClose={onClose}
    >
      <HolderPicker
        required
        label={t('grant.for', 'For')}
        {...field('holder')}
        onChange={(to) => form.change(grantedTo(to))}
      />
      <Select
        required
        label={t('grant.source', 'Pool or class')}
        options={sources.map(({ id, label }) => ({ value: id, label }))}
        {...field('source')}
        value={source?.id ?? null}
        onChange={(next) => form.change({ source: next, exercise_price: undefined })}
      />
      <div className="grid content-start gap-1.5">
        <NumberField required label={t('shares', 'Shares')} min={0} decimals={0} {...field('shares_granted')} />
        {source && <Left source={source} wanted={values.shares_granted ?? 0} />}
      </div>
      <Select label={t('kind', 'Kind')} options={optionsOf(grantTypes)} {...field('grant_type')} />
      <NumberField
        label={t('grant.months', 'Vests over (months)')}
        min={0}
        max={600}
        decimals={0}
        {...field('vesting_months', 'at once')}
      />
      <NumberField
        label={t('grant.cliff', 'Cliff (months)')}
        min={0}
        max={600}
        decimals={0}
        {...field('cliff_months', 'at once')}
      />
      <Preview values={values} />
      <DatePicker
        label={t('granted', 'Granted')}
        {...field('grant_date')}
        onChange={(day) => form.change(grantedOn(day))}
      />
      <DatePicker label={t('grant.begins', 'Vesting begins')} {...field('vesting_start_date')} />
      <NumberField
        label={t('exercisePrice', 'Exercise price')}
        unit={currency}
        min={0}
        decimals={6}
        {...field('exercise_price')}
        value={price}
      />
      <DatePicker label={t('grant.expires', 'Expires')} {...field('expiration_date')} />
      <AgreementChoice
        holder={values.holder}
        grant={{ ...terms, grantee_email: terms.grantee_email ?? values.holder?.keywords ?? null }}
        value={values}
        onChange={form.change}
      />
      {(hasTerms || lacksAddress) && <TextField type="email" label={t('email', 'Email')} {...field('grantee_email')} />}
      {hasTerms ? (
        <>
          <GrantTerms conditions={conditions} onChange={setConditions} />
          <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
        </>
      ) : (
        <div className="sm:col-span-2">
          <Button size="sm" onClick={() => setHasTerms(true)}>
            {t('grant.terms', 'Terms for leavers, and notes')}
          </Button>
        </div>
      )}
    </CreateDialog>
  )
}

/** More can be granted than there is: authorised shares are often filled in later. */
function Left({ source: { left }, wanted }: { source: Source; wanted: number }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const isOver = wanted > left
  return (
    <output className={isOver ? 'text-xs text-amber-text' : 'text-xs text-muted-foreground'}>
      {isOver
        ? t('grant.over', 'Only {{left}} are left. You can grant more, and set aside the shares later.', {
            left: count(Math.max(left, 0)),
          })
        : t('grant.left', '{{left}} are left', { left: count(left) })}
    </output>
  )
}

function Preview({ values }: { values: ReturnType<typeof emptyGrant> }) {
  const { t, i18n } = useTranslation('equity')
  const { whole } = useShareFormat()
  const { shares_granted, vesting_start_date: start, cliff_months, vesting_months } = values
  const schedule = { cliff_months: cliff_months ?? 0, total_months: vesting_months ?? 0 }
  if (!shares_granted || !start || scheduleProblem(schedule)) return null
  const steps = plannedSteps({ vesting_schedule: schedule, vesting_start_date: start, shares_granted })
  const [first, last] = [steps[0], steps.at(-1)]
  if (!first || !last) return null
  return (
    <div className="sm:col-span-2">
      <VestingChart isSmall start={start} granted={shares_granted} steps={steps} />
      <p className="mt-2 text-xs text-muted-foreground">
        {t('grant.preview', '{{shares}} vest on {{first}}, all of them by {{last}}.', {
          shares: whole(first.total),
          first: writeDay(first.day, i18n.language),
          last: writeDay(last.day, i18n.language),
        })}
      </p>
    </div>
  )
}
