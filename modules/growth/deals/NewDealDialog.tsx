import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CompanyPicker } from '~/modules/growth/services/CompanyPicker'
import { ContactPicker } from '~/modules/growth/services/ContactPicker'
import { isOpenDealStage } from '~/modules/growth/services/dealStages'
import { useDealStageMappings } from '~/modules/growth/services/useDealStageMappings'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useStageOptions } from './useDealStages'

type Props = {
  /** The column in which somebody pressed "Add deal". */
  stage?: string
  company?: Option | null
  contact?: Option | null
  onClose: () => void
  onCreated?: () => void
}

export function NewDealDialog(props: Props) {
  const workspaceCurrency = useWorkspaceCurrency()
  // Opened any sooner the form would begin with a currency that may be wrong.
  return workspaceCurrency && <NewDealForm {...props} workspaceCurrency={workspaceCurrency} />
}

type FormProps = Props & { workspaceCurrency: string }

function NewDealForm({
  workspaceCurrency,
  company: ofCompany = null,
  contact: withContact = null,
  onClose,
  ...props
}: FormProps) {
  const { t } = useTranslation('crm')
  const { create } = useDealChanges()
  const today = useToday()
  const mappings = useDealStageMappings()
  const stages = useStageOptions()
  const [name, setName] = useState('')
  const [company, setCompany] = useState(ofCompany)
  const [contact, setContact] = useState(withContact)
  const [value, setValue] = useState<number | null>(null)
  const [currency, setCurrency] = useState(workspaceCurrency)
  const [stage, setStage] = useState(props.stage || 'lead')
  const [expected_close_date, setCloseDate] = useState<string | null>(null)
  const [probability, setProbability] = useState<number | null>(null)
  const [notes, setNotes] = useState('')
  const [isTried, setTried] = useState(false)
  const isNameless = !name.trim()
  const isTooEarly = expected_close_date !== null && expected_close_date < today && isOpenDealStage(stage, mappings)

  async function save(id: string) {
    const deal = { value: value ?? 0, currency, stage, expected_close_date, probability: probability ?? 0 }
    const description = notes.trim() || null
    await create.mutateAsync({
      ...deal,
      id,
      name: name.trim(),
      description,
      contact_id: contact?.value ?? null,
      company,
    })
    props.onCreated?.()
  }
  const startOver = () => {
    setName('')
    setValue(null)
    setNotes('')
    setTried(false)
  }

  return (
    <CreateDialog
      title={t('deals.newTitle', 'New Deal')}
      action={t('deals.create', 'Create deal')}
      onCreate={(id) => {
        setTried(true)
        return isNameless || isTooEarly ? undefined : save(id)
      }}
      onAnother={startOver}
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField
          label={t('name', 'Name')}
          required
          autoComplete="off"
          value={name}
          onChange={setName}
          problem={isTried && isNameless ? t('deals.nameless', 'Give the deal a name') : undefined}
        />
      </div>
      <CompanyPicker label={t('company', 'Company')} value={company} onChange={setCompany} />
      <ContactPicker
        label={t('contact', 'Contact')}
        value={contact}
        onChange={setContact}
        companyId={company?.value}
        onCompany={setCompany}
      />
      <MoneyField
        label={t('value', 'Value')}
        value={value}
        onChange={setValue}
        min={0}
        currency={currency}
        currencies={currenciesWith(workspaceCurrency)}
        onCurrencyChange={setCurrency}
      />
      <Select label={t('stageLabel', 'Stage')} options={stages} value={stage} onChange={setStage} />
      <DatePicker
        label={t('expectedCloseDate', 'Expected close date')}
        value={expected_close_date}
        onChange={setCloseDate}
        problem={isTooEarly ? t('deals.tooEarly', 'Choose today or a later date.') : undefined}
      />
      <NumberField
        label={t('probability', 'Probability')}
        value={probability}
        onChange={setProbability}
        min={1}
        max={100}
        decimals={0}
        unit="%"
        help={t('deals.probabilityUse', 'Used for the weighted pipeline. Without one, half the value counts.')}
      />
      <div className="sm:col-span-2">
        <Textarea
          label={t('notes', 'Notes')}
          placeholder={t('deals.need', 'What does the customer need?')}
          value={notes}
          onChange={setNotes}
        />
      </div>
    </CreateDialog>
  )
}
