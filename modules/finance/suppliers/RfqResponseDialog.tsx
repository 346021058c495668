import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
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

const textFields = [
  'request_title',
  'contact_name',
  'contact_email',
  'video_demo_url',
  'response_notes',
  'strengths',
  'weaknesses',
  'evaluation_notes',
] as const
const scoreFields = ['score_quality', 'score_price', 'score_timeline'] as const

/** What a supplier answered to a request for quotation, and what we think of it. */
export function RfqResponseDialog({ supplierId, answer, onClose }: Props) {
  const { t } = useTranslation('bills')
  const usual = useBaseCurrency()
  const save = useAddPart(saveAnswer, t('answers.notSaved', 'The answer could not be saved'))
  const [id] = useState(() => answer?.id ?? crypto.randomUUID())
  const [texts, setTexts] = useState(
    () =>
      Object.fromEntries(textFields.map((name) => [name, answer?.[name] ?? ''])) as Record<
        (typeof textFields)[number],
        string
      >,
  )
  const [scores, setScores] = useState(() => ({
    score_quality: answer?.score_quality ?? null,
    score_price: answer?.score_price ?? null,
    score_timeline: answer?.score_timeline ?? null,
  }))
  const [amount, setAmount] = useState(answer?.proposed_amount ?? null)
  const [currency, setCurrency] = useState(answer?.currency ?? usual)
  const [often, setOften] = useState(answer?.proposed_frequency ?? null)
  const [status, setStatus] = useState(answer?.status ?? 'received')
  const [isTried, setTried] = useState(false)
  const states = useChoiceOptions(answerStates)
  const rhythms = useChoiceOptions(frequencies)
  const field = (name: (typeof textFields)[number]) => ({
    value: texts[name],
    onChange: (value: string) => setTexts((before) => ({ ...before, [name]: value })),
    autoComplete: 'off',
  })
  const score = (name: (typeof scoreFields)[number]) => ({
    min: 0,
    max: 5,
    decimals: 1,
    value: scores[name],
    onChange: (value: number | null) => setScores((before) => ({ ...before, [name]: value })),
  })
  const submit = () => {
    setTried(true)
    if (!texts.request_title.trim()) return
    const { request_title, ...others } = texts
    const written = Object.fromEntries(Object.entries(others).map(([name, value]) => [name, value.trim() || null]))
    save.mutate(
      {
        id,
        supplier_id: answer?.supplier_id ?? supplierId,
        request_title: request_title.trim(),
        ...written,
        ...scores,
        score_overall: overallScore(scores),
        proposed_amount: amount,
        currency,
        proposed_frequency: often,
        status,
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
            problem={
              isTried && !texts.request_title.trim() ? t('answers.noRequest', 'Say what was asked for') : undefined
            }
          />
        </div>
        <MoneyField
          label={t('answers.amount', 'Their price')}
          currency={currency}
          currencies={currenciesWith(usual)}
          onCurrencyChange={setCurrency}
          min={0}
          value={amount}
          onChange={setAmount}
        />
        <Select label={t('answers.often', 'Paid')} options={rhythms} value={often} onChange={setOften} />
        <Select label={t('status', 'Status')} options={states} value={status} onChange={setStatus} />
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
