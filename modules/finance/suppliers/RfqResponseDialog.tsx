import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { currenciesWith } from '~/shared/ui/currencies'
import { Dialog } from '~/shared/ui/Dialog'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useChoiceOptions } from './SupplierCells'
import { answerStates, frequencies, overallScore } from './suppliers'
import { saveAnswer, type Answer } from './suppliersData'
import { useAddPart } from './useSupplierChanges'

type Props = { supplierId: string; answer?: Answer; onClose: () => void }

/** What a supplier answered to a request for quotation, and what we think of it. */
export function RfqResponseDialog({ supplierId, answer, onClose }: Props) {
  const { t } = useTranslation('bills')
  const usual = useBaseCurrency()
  const save = useAddPart(saveAnswer, t('answers.notSaved', 'The answer could not be saved'))
  const [id] = useState(() => answer?.id ?? crypto.randomUUID())
  const { values, change, field, check } = useForm(
    () => ({
      request_title: answer?.request_title ?? '',
      contact_name: answer?.contact_name ?? '',
      contact_email: answer?.contact_email ?? '',
      video_demo_url: answer?.video_demo_url ?? '',
      response_notes: answer?.response_notes ?? '',
      strengths: answer?.strengths ?? '',
      weaknesses: answer?.weaknesses ?? '',
      evaluation_notes: answer?.evaluation_notes ?? '',
      score_quality: answer?.score_quality ?? null,
      score_price: answer?.score_price ?? null,
      score_timeline: answer?.score_timeline ?? null,
      proposed_amount: answer?.proposed_amount ?? null,
      currency: answer?.currency ?? usual,
      proposed_frequency: answer?.proposed_frequency ?? null,
      status: answer?.status ?? 'received',
    }),
    ({ request_title }) => ({
      request_title: !request_title.trim() && t('answers.noRequest', 'Say what was asked for'),
    }),
  )
  const states = useChoiceOptions(answerStates)
  const rhythms = useChoiceOptions(frequencies)
  const score = (name: 'score_quality' | 'score_price' | 'score_timeline') => ({
    min: 0,
    max: 5,
    decimals: 1,
    ...field(name),
  })
  const submit = () => {
    if (!check()) return
    save.mutate(
      {
        ...writtenValues(values),
        id,
        supplier_id: answer?.supplier_id ?? supplierId,
        request_title: values.request_title.trim(),
        score_overall: overallScore(values),
        currency: values.currency,
        status: values.status,
        responded_at: answer?.responded_at ?? new Date().toISOString(),
      },
      { onSuccess: onClose },
    )
  }
  return (
    <Dialog
      size="lg"
      title={answer ? t('answers.editTitle', 'Edit answer') : t('answers.newTitle', 'New Answer')}
      action={{ label: t('answers.save', 'Save answer'), onClick: submit, loading: save.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField
            {...field('request_title')}
            required
            label={t('answers.request', 'Request')}
            placeholder={t('answers.example', 'Stoneware clay, 2 tonnes a month')}
          />
        </div>
        <MoneyField
          {...field('proposed_amount')}
          label={t('answers.amount', 'Their price')}
          currency={values.currency}
          currencies={currenciesWith(usual)}
          onCurrencyChange={(currency) => change({ currency })}
          min={0}
        />
        <Select {...field('proposed_frequency')} label={t('answers.often', 'Paid')} options={rhythms} />
        <Select {...field('status')} label={t('status', 'Status')} options={states} />
        <TextField {...field('video_demo_url')} type="url" label={t('answers.demo', 'Link to a demo')} />
        <TextField {...field('contact_name')} label={t('suppliers.contact', 'Contact person')} />
        <TextField {...field('contact_email')} type="email" label={t('suppliers.contactEmail', 'Their email')} />
        <div className="grid grid-cols-3 gap-4 sm:col-span-2">
          <NumberField {...score('score_quality')} label={t('reviews.quality', 'Quality')} />
          <NumberField {...score('score_price')} label={t('reviews.price', 'Price')} />
          <NumberField {...score('score_timeline')} label={t('answers.timeline', 'Time')} />
        </div>
        <Textarea {...field('strengths')} rows={2} label={t('answers.strengths', 'Strengths')} />
        <Textarea {...field('weaknesses')} rows={2} label={t('answers.weaknesses', 'Weaknesses')} />
        <Textarea {...field('response_notes')} rows={2} label={t('answers.notes', 'What they say')} />
        <Textarea {...field('evaluation_notes')} rows={2} label={t('answers.evaluation', 'What we think')} />
      </div>
    </Dialog>
  )
}
