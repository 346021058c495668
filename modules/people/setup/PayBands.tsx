/*
 * Lists the pay bands of the workspace and lets people add, change or delete one. The list comes
 * from a query, while a single state, opened, decides whether the dialog is there and for which
 * band. The dialog holds its own form, checks it and hands one row to the same rows helper through
 * which the list deletes. It closes only once the row is saved, so a failed save leaves the
 * entered values in place.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Coins, Plus } from 'lucide-react'
import { useState } from 'react'
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { payFrequencies, payTexts } from '~/shared/people/employee'
import { bandsQuery } from '~/modules/people/services/hrRules'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoneyField } from '~/shared/ui/MoneyField'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useSetupRows } from './useSetupRows'

/**
 * Taken from the query's answer, so the list and the dialog follow what bandsQuery returns.
 */
type Band = AnswerOf<typeof bandsQuery>[number]

/** What jobs are paid, from and to. HR sees it beside each person's pay. */
export function PayBands() {
  const { t, i18n } = useTranslation('hrSetup')
  const query = useQuery(bandsQuery(useWorkspaceId()))
  const { remove } = useSetupRows('compensation_bands')
  // Undefined means no dialog, 'new' an empty one, and a band the one to edit. BandDialog is
  // mounted only while this is set, so its form and id start afresh at each opening.
  const [opened, setOpened] = useState<Band | 'new'>()
  const button = (
    <Button icon={Plus} onClick={() => setOpened('new')}>
      {t('band.new', 'New Pay Band')}
    </Button>
  )
  // Both ends are written in the band's own currency and in the reader's language, then joined
  // with a dash. The words for the frequency go round that range through the translation; a
  // frequency that payTexts has no words for leaves the bare range.
  const textOf = ({ min_amount, max_amount, currency, frequency }: Band) => {
    const [from, to] = [min_amount, max_amount].map((amount) => writeExactly(amount, currency, i18n.language))
    const words = payTexts[frequency]
    const amount = `${from} – ${to}`
    return words ? t(words.key, words.english, { amount }) : amount
  }
  // A band without a job title is named by its department alone, because filter drops the null
  // before the parts are joined.
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('band.failed', 'The pay bands could not be loaded')}
        empty={
          <EmptyState
            icon={Coins}
            title={t('band.empty', 'No pay bands yet')}
            text={t('band.use', 'They show how each person’s pay compares with that of others in the job')}
            actions={button}
          />
        }
      >
        {(bands) => (
          <div className="grid gap-4">
            <div className="flex justify-end">{button}</div>
            <ul className="divide-y rounded-lg border bg-card">
              {bands.map((band) => (
                <SetupRow
                  key={band.id}
                  name={[band.department, band.job_title].filter(Boolean).join(comma())}
                  text={textOf(band)}
                  onEdit={() => setOpened(band)}
                  onDelete={() =>
                    remove.mutate(band.id, { onSuccess: () => showToast({ title: t('band.deleted', 'Band deleted') }) })
                  }
                />
              ))}
            </ul>
          </div>
        )}
      </QueryView>
      {opened && <BandDialog band={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />}
    </>
  )
}

/**
 * Edits the given band, or makes a new one when band is undefined. That one difference also picks
 * the title, the label of the button and whether a toast follows.
 */
function BandDialog({ band, onClose }: { band: Band | undefined; onClose: () => void }) {
  const { t } = useTranslation('hrSetup')
  const { entities } = useWorkspaceEntities()
  const placeOf = usePlaceOfWork()
  // Made once and kept in state, so rendering again or saving again after a failure sends the same
  // id and not a second new one.
  const [id] = useState(() => band?.id ?? crypto.randomUUID())
  const { save } = useSetupRows('compensation_bands')
  // The first function gives the starting values, the second a message for each wrong field or
  // false. Amounts start as null and not 0, so that "nothing entered" differs from a real zero,
  // which passes. The order is checked only when both amounts are there: from 5000 to 4000 is
  // refused, 5000 to 5000 is accepted.
  const form = useForm(
    () => ({
      department: band?.department ?? '',
      job_title: band?.job_title ?? '',
      currency: band?.currency ?? placeOf(entities[0]).currency,
      frequency: band?.frequency ?? 'annual',
      min_amount: (band?.min_amount ?? null) as number | null,
      max_amount: (band?.max_amount ?? null) as number | null,
    }),
    ({ department, min_amount: from, max_amount: to }) => ({
      department: !department.trim() && t('band.noDepartment', 'Enter a department'),
      min_amount: from === null && t('band.noAmount', 'Enter an amount'),
      max_amount:
        to === null
          ? t('band.noAmount', 'Enter an amount')
          : from !== null && to < from && t('band.order', 'This is less than the lowest pay'),
    }),
  )
  const { values, field } = form
  const keep = () => {
    if (!form.check()) return
    const { min_amount, max_amount } = values
    // The trimmed fields must come after the spread to replace the raw ones. A job title of spaces
    // becomes null, which stands for all jobs of the department. The zeros only satisfy the type,
    // since the form's rules refuse an empty amount.
    const row = {
      ...values,
      id,
      department: values.department.trim(),
      job_title: values.job_title.trim() || null,
      min_amount: min_amount ?? 0,
      max_amount: max_amount ?? 0,
    }
    const done = () => {
      if (!band) showToast({ title: t('band.created', 'Compensation band created') })
      onClose()
    }
    save.mutate([row], { onSuccess: done })
  }
  // Shared by both amount fields, so a band has one currency: changing it beside the lowest pay
  // changes it beside the highest pay too.
  const money = {
    min: 0,
    required: true,
    currency: values.currency,
    currencies: currenciesWith(values.currency),
    onCurrencyChange: (currency: string) => form.change({ currency }),
  }
  return (
    <Dialog
      title={band ? t('band.edit', 'Edit pay band') : t('band.new', 'New Pay Band')}
      onClose={onClose}
      action={{
        label: band ? t('common:saveChanges', 'Save changes') : t('band.create', 'Create pay band'),
        loading: save.isPending,
        onClick: keep,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('department')} required label={t('band.department', 'Department')} />
        <TextField
          {...field('job_title')}
          label={t('band.job', 'Job title')}
          help={t('band.jobHelp', 'Leave empty for all')}
        />
        <MoneyField {...money} {...field('min_amount')} label={t('band.from', 'Lowest pay')} />
        <MoneyField {...money} {...field('max_amount')} label={t('band.to', 'Highest pay')} />
        <Select {...field('frequency')} label={t('band.per', 'For')} options={useTextOptions(payFrequencies)} />
      </div>
    </Dialog>
  )
}
