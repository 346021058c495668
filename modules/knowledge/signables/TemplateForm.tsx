/*
 * Holds all that is needed to edit a template apart from the saving: the values, the rules for
 * them, the shape in which they are written and the controls. A stored template becomes form
 * values, the hook keeps and checks these, and `writtenTemplate` turns them back into what is
 * stored. The two blocks of controls keep no state and write into the one form they are given, so
 * both must get the same form object. Whoever uses them decides when to check and save.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SignableField, SignableFieldType } from '~/packages/core/knowledge/signableDocument'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { templateCategories, type SignableTemplate } from './signables'

/**
 * The texts are never null here, as the text boxes work with strings; null is turned into a text
 * on the way in, and an empty description back into null on the way out.
 */
export type TemplateValues = {
  name: string
  description: string
  category: string
  require_verification: boolean
  /**
   * Null means that the box is empty. The form refuses this, and `writtenTemplate` puts 30 in its
   * place, so comparing unfinished values works as well.
   */
  default_expiry_days: number | null
  placeholders: SignableField[]
}

/**
 * Two sets of values compare rightly only if both came through here: a stored category of null
 * turns into `general`, and would otherwise look like a change nobody made.
 */
export const valuesOfTemplate = (template: SignableTemplate): TemplateValues => ({
  name: template.name,
  description: template.description ?? '',
  category: template.category ?? 'general',
  require_verification: template.require_verification,
  default_expiry_days: template.default_expiry_days,
  placeholders: template.placeholders,
})

/**
 * Starts the form and sets its rules. Each rule gives false when it is met and the message to show
 * when it is not.
 */
export function useTemplateForm(start: TemplateValues) {
  const { t } = useTranslation('kb')
  // A name of blanks alone is refused, since nothing is left after trimming. For the days, `!days`
  // catches null and 0, and the comparisons catch the rest: -1 and 366 fail, 1 and 365 pass. The
  // fields need at least one of type `signature`, whatever its key.
  return useForm<TemplateValues>(start, ({ name, placeholders, default_expiry_days: days }) => ({
    name: !name.trim() && t('i18n.pleaseEnterATemplateName', 'Please enter a template name'),
    placeholders:
      !placeholders.some(({ type }) => type === 'signature') &&
      t('i18n.templateMustHaveAtLeastOne', 'Template must have at least one signature placeholder'),
    default_expiry_days:
      (!days || days < 1 || days > 365) && t('signables:daysMissing', 'Enter a number of days from 1 to 365'),
  }))
}

/** What is written: without blanks around the texts, and without fields that have no name in the document. */
export const writtenTemplate = ({ placeholders, default_expiry_days, ...values }: TemplateValues) => ({
  ...values,
  name: values.name.trim(),
  description: values.description.trim() || null,
  default_expiry_days: default_expiry_days ?? 30,
  placeholders: placeholders.filter(({ key }) => key.trim()),
})

/**
 * Derived from the hook, so the blocks below follow its type without a second definition.
 */
type Form = ReturnType<typeof useTemplateForm>

/** Name, kind and rules of a template. */
export function TemplateDetails({ form }: { form: Form }) {
  const { t } = useTranslation('signables')
  return (
    <div className="grid gap-4">
      <TextField required label={t('name', 'Name')} maxLength={200} {...form.field('name')} />
      <Textarea
        label={t('description', 'Description')}
        help={t('descriptionUse', 'For colleagues. Recipients do not see it')}
        rows={2}
        maxLength={2000}
        {...form.field('description')}
      />
      <Select
        label={t('categoryLabel', 'Category')}
        options={Object.entries(templateCategories).map(([value, { key, english }]) => ({
          value,
          label: t(key, english),
        }))}
        value={form.values.category}
        onChange={(category) => form.change({ category })}
      />
      <NumberField
        required
        label={t('days', 'Days to sign')}
        min={1}
        max={365}
        decimals={0}
        value={form.values.default_expiry_days}
        onChange={(default_expiry_days) => form.change({ default_expiry_days })}
        problem={form.field('default_expiry_days').problem}
      />
      <Checkbox
        label={t('verify', 'Ask for a code first')}
        help={t(
          'verifyUse',
          'Recipients confirm their address with a code from their email before they see the document',
        )}
        value={form.values.require_verification}
        onChange={(require_verification) => form.change({ require_verification })}
      />
    </div>
  )
}

/** The fields that stand in the text, each with what people are told about it. */
export function TemplateFields({ form }: { form: Form }) {
  const { t } = useTranslation('signables')
  // This problem concerns the list as a whole, such as a missing signature, so it stands above the
  // cards and not at one of them.
  const { problem } = form.field('placeholders')
  // Replaces one field and keeps the others as they are, in their order. It starts from the values
  // handed to the function, not from those of this render. With `{ type: 'date', default: '' }`
  // for one id, that field gets both while its key, label and `required` stay.
  const change = (id: string, changed: Partial<SignableField>) =>
    form.change(({ placeholders }) => ({
      placeholders: placeholders.map((field) => (field.id === id ? { ...field, ...changed } : field)),
    }))
  return (
    <div className="grid gap-3">
      <p className="text-xs text-muted-foreground">
        {t('requiredUse', 'Where you leave a required field empty, the recipient fills it in')}
      </p>
      {problem && <Problem>{problem}</Problem>}
      {form.values.placeholders.map((field) => (
        <FieldCard key={field.id} field={field} onChange={(changed) => change(field.id, changed)} />
      ))}
    </div>
  )
}

/**
 * `onChange` carries just the parts that changed; `TemplateFields` merges them into the field.
 */
type CardProps = { field: SignableField; onChange: (changed: Partial<SignableField>) => void }

/**
 * The controls for one field. The key is shown in braces but cannot be edited, because it ties the
 * field to its place in the text. Another kind empties the default, as a typed text is no date.
 * For a signature, default and `required` are hidden, yet `required` keeps its value.
 */
function FieldCard({ field, onChange }: CardProps) {
  const { t } = useTranslation('signables')
  // `default` is a reserved word and cannot name a variable, hence `usual`. A missing default
  // counts as an empty text, which the date picker gets as null.
  const { key, label, type, required, default: usual = '' } = field
  const types: { value: SignableFieldType; label: string }[] = [
    { value: 'text', label: t('type.text', 'Text') },
    { value: 'date', label: t('type.date', 'Date') },
    { value: 'signature', label: t('type.signature', 'Signature') },
  ]
  return (
    <fieldset aria-label={label || key} className="grid gap-3 rounded-lg border p-3">
      <div className="grid gap-3 sm:grid-cols-2">
        <TextField
          label={t('fieldName', 'Name')}
          help={`{{${key}}}`}
          maxLength={100}
          autoComplete="off"
          value={label}
          onChange={(text) => onChange({ label: text })}
        />
        <Select
          label={t('typeLabel', 'Kind')}
          options={types}
          value={type}
          onChange={(chosen) => onChange({ type: chosen, default: '' })}
        />
      </div>
      {type === 'text' && (
        <TextField
          label={t('default', 'Default value')}
          maxLength={500}
          autoComplete="off"
          value={usual}
          onChange={(text) => onChange({ default: text })}
        />
      )}
      {type === 'date' && (
        <DatePicker
          label={t('default', 'Default value')}
          value={usual || null}
          onChange={(day) => onChange({ default: day ?? '' })}
        />
      )}
      {type !== 'signature' && (
        <Checkbox
          label={t('required', 'Required')}
          value={required}
          onChange={(isRequired) => onChange({ required: isRequired })}
        />
      )}
    </fieldset>
  )
}
