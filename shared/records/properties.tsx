import type { HTMLInputTypeAttribute, MouseEvent, ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writePercent } from '~/packages/core/languages/writePercent'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { classes } from '~/shared/ui/classes'
import { currenciesWith } from '~/shared/ui/currencies'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { writeMoney } from '~/shared/ui/money'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Property } from '~/shared/ui/Property'
import { Select } from '~/shared/ui/Select'
import { Tag } from '~/shared/ui/Tag'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { saveOutcome } from './saveOutcome'

type Props<Value> = {
  label: string
  value: Value
  /** Changes the record. Without it the value can only be read. */
  save?: (value: Value) => Promise<unknown>
  check?: (value: Value) => string | undefined
  /** On phones it stands above the history of the record. */
  isKey?: boolean
}

const saving = <Value,>(save: Props<Value>['save']) => save && ((value: Value) => saveOutcome(save(value)))

type TextProps = Props<string | null> & {
  type?: HTMLInputTypeAttribute
  /** What edits it. */
  Field?: typeof TextField
  /** Where the text leads: to a mail, a call, a website. */
  hrefOf?: (text: string) => string | undefined
  /** May do the same within the application, and hold the link back. */
  onFollow?: (text: string) => (event: MouseEvent) => void
}

export function TextProperty({ save, type, Field = TextField, hrefOf, onFollow, ...property }: TextProps) {
  const show = (text: string | null): ReactNode => {
    const href = text && hrefOf?.(text)
    return href ? (
      <a href={href} onClick={onFollow?.(text)} className="touch-target relative text-primary-text hover:underline">
        {/* Cut off at its own end, also on pages that are read from the right. */}
        <bdi className="inline-block max-w-full truncate align-bottom">{text}</bdi>
      </a>
    ) : (
      text
    )
  }
  return (
    <Property
      {...property}
      onSave={saving(save)}
      isLink={Boolean(hrefOf && property.value)}
      show={show}
      edit={({ value, onChange, ...field }) => {
        const text = { ...field, value: value ?? '', onChange: (next: string) => onChange(next.trim() ? next : null) }
        return <Field {...text} {...(type && { type })} />
      }}
    />
  )
}

type LongTextProps = Props<string | null> & {
  /** Names the text among all that the person is writing: the id of the record, and the column where it has several. */
  draftOf: string
}

/** The browser keeps what is being written until it is saved. */
export const LongTextProperty = (props: LongTextProps) => <KeptTextProperty key={props.draftOf} {...props} />

function KeptTextProperty({ save, draftOf, ...property }: LongTextProps) {
  const key = `zorvex:comment:${useUserId()}:text:${draftOf}`
  const [kept, keep, forget] = usePersistedState<{ text: string | null } | null>(key, null)
  return (
    <Property
      {...property}
      memory={{ draft: kept?.text, keep: (text) => keep({ text }), forget }}
      onSave={saving(save)}
      show={(text) => text && <span className="whitespace-pre-line">{text}</span>}
      edit={({ value, onChange, ...field }) => (
        <Textarea {...field} value={value ?? ''} onChange={(text) => onChange(text.trim() ? text : null)} />
      )}
    />
  )
}

type ChoiceProps<Value extends string> = Props<Value | null> & {
  options: Option<Value>[]
  show: (value: Value | null) => ReactNode
}

export function ChoiceProperty<Value extends string>({ save, options, ...property }: ChoiceProps<Value>) {
  return (
    <Property
      {...property}
      onSave={saving(save)}
      savesAtOnce
      edit={(field) => <Select {...field} options={options} />}
    />
  )
}

export function PersonProperty({ save, ...property }: Props<string | null>) {
  const people = useWorkspacePeople()
  return (
    <Property
      {...property}
      onSave={saving(save)}
      savesAtOnce
      show={(id) => id && <Person id={id} />}
      edit={(field) => <PersonPicker {...field} people={people} />}
    />
  )
}

export function DayProperty({ save, ...property }: Props<string | null>) {
  const { i18n } = useTranslation()
  return (
    <Property
      {...property}
      onSave={saving(save)}
      savesAtOnce
      show={(day) => day && <span className="tnum">{writeDay(day, i18n.language)}</span>}
      edit={(field) => <DatePicker {...field} />}
    />
  )
}

type NumberProps = Props<number | null> & {
  min?: number
  max?: number
  decimals?: number
  unit?: string
  /** Replaces the plain number: "80% likely". It then stands without its label. */
  sentence?: (number: number) => string
  /** What stands there without a number: "No probability". */
  none?: string
}

export function NumberProperty({ save, min, max, decimals = 0, unit = '', sentence, none, ...property }: NumberProps) {
  const { i18n } = useTranslation()
  return (
    <Property
      {...property}
      isBare={sentence !== undefined}
      onSave={saving(save)}
      show={(number) =>
        number === null ? (
          none && <span className="text-subtle-foreground">{none}</span>
        ) : (
          <bdi className={classes('tnum', sentence && 'text-muted-foreground')}>
            {sentence?.(number) ??
              (unit === '%'
                ? writePercent(number, i18n.language)
                : `${number.toLocaleString(i18n.language, { maximumFractionDigits: Math.max(decimals, 3) })}${unit}`)}
          </bdi>
        )
      }
      edit={(field) => <NumberField {...field} min={min} max={max} decimals={decimals} unit={unit} />}
    />
  )
}

export type Money = { value: number | null; currency: string }

/** Free words by which records are grouped. */
export function TagsProperty({ value, save, ...property }: Props<string[] | null>) {
  return (
    <Property
      {...property}
      value={value ?? []}
      onSave={saving(save)}
      show={(tags) =>
        tags.length > 0 && (
          <span className="flex flex-wrap gap-1">
            {tags.map((tag) => (
              <Tag key={tag}>{tag}</Tag>
            ))}
          </span>
        )
      }
      edit={(field) => <TagInput {...field} />}
    />
  )
}

type MoneyProps = Props<Money> & {
  isFigure?: boolean
  /** The record has no currency of its own, so only the amount changes. */
  keepsCurrency?: boolean
}

/** An amount with its currency, which change together. */
export function MoneyProperty({ save, isFigure = false, keepsCurrency = false, ...property }: MoneyProps) {
  const { i18n } = useTranslation()
  return (
    <Property
      {...property}
      isBare={isFigure}
      onSave={saving(save)}
      show={({ value, currency }) =>
        (value !== null || isFigure) && (
          <bdi className={isFigure ? 'heading tnum text-2xl' : 'tnum'}>
            {writeMoney(value ?? 0, currency, i18n.language)}
          </bdi>
        )
      }
      edit={({ value: { value, currency }, onChange, ...field }) => (
        <MoneyField
          {...field}
          min={0}
          value={value}
          onChange={(amount) => onChange({ value: amount, currency })}
          currency={currency}
          currencies={keepsCurrency ? undefined : currenciesWith(currency)}
          onCurrencyChange={(next) => onChange({ value, currency: next })}
        />
      )}
    />
  )
}
