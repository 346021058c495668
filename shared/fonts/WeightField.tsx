/*
 * Offers the weights of a typeface in a select, through `offeredWeights`. A weight that the text
 * has now stays in the list if it is one of the named ones, even where the family lacks it.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { offeredWeights } from './fontWeights'

type Props = {
  /** The typeface, whose weights are offered. */
  family: string | undefined
  /** Undefined where texts differ. */
  value: string | undefined
  onChange: (weight: string) => void
  disabled?: boolean
  inset?: boolean
  /** Shows above it what it is for. */
  hasLabel?: boolean
}

/**
 * `onChange`, `disabled` and `inset` stay in `more` and reach the select untouched.
 */
export function WeightField({ family, value, hasLabel = false, ...more }: Props) {
  const { t } = useTranslation('editor')
  return (
    <Select
      {...more}
      size={hasLabel ? undefined : 'sm'}
      hideLabel={!hasLabel}
      label={t('text.weight', 'Weight')}
      placeholder={t('text.mixed', 'Mixed')}
      options={offeredWeights(family, value).map(({ value: weight, label }) => ({
        value: weight,
        label: t(label.key, label.english),
      }))}
      value={value}
    />
  )
}
