import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useNameOptions } from '~/modules/legal/equity/useNameOptions'
import { usualText, type PaperForm } from './paperForm'
import { paperTypes } from './papers'
import type { EquityDocumentTemplate } from './papersData'

type Props = {
  form: ReturnType<typeof useForm<PaperForm>>
  /** The company's own texts for this kind of paper. */
  templates: EquityDocumentTemplate[]
  currency: string | null
}

/** What the paper is, and what it says. */
export function Particulars({ form, templates: own, currency }: Props) {
  const { t } = useTranslation('equity')
  const { optionsOf } = useNameOptions()
  const { values, field } = form
  return (
    <>
      <Select label={t('paper.kind', 'Document')} options={optionsOf(paperTypes)} {...field('documentType')} />
      <Select
        label={t('paper.template', 'Template')}
        options={[
          { value: usualText, label: t('paper.usual', 'The usual text') },
          ...own.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        {...field('template')}
        value={own.some(({ id }) => id === values.template) ? values.template : usualText}
      />
      <TextField required label={t('holder.title', 'Holder')} {...field('employeeName')} />
      <TextField required label={t('paper.law', 'Law of')} {...field('jurisdiction')} />
      <div className="sm:col-span-2">
        <TextField label={t('address', 'Address')} {...field('employeeAddress')} />
      </div>
      <NumberField label={t('shares', 'Shares')} min={0} decimals={0} {...field('shares')} />
      <NumberField
        label={t('exercisePrice', 'Exercise price')}
        unit={currency ?? undefined}
        min={0}
        decimals={6}
        {...field('exercisePrice')}
      />
      {values.documentType === 'exercise_notice' ? (
        <NumberField label={t('exercised', 'Exercised')} min={0} decimals={0} {...field('exercisedShares')} />
      ) : (
        <>
          <NumberField
            label={t('grant.months', 'Vests over (months)')}
            min={0}
            max={600}
            decimals={0}
            {...field('vestingTotal')}
          />
          <NumberField
            label={t('grant.cliff', 'Cliff (months)')}
            min={0}
            max={600}
            decimals={0}
            {...field('vestingCliff')}
          />
        </>
      )}
      <DatePicker label={t('granted', 'Granted')} {...field('grantDate')} />
      <div className="sm:col-span-2">
        <Textarea
          rows={2}
          label={t('paper.wish', 'Your wish')}
          placeholder={t('paper.wishExample', 'A clause about moving abroad')}
          {...field('customPrompt')}
        />
      </div>
    </>
  )
}
