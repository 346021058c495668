import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { StateBadge, useStateOptions, type States } from './states'

type Props<State extends string> = {
  states: States<State>
  state: State | undefined
  stored: string | null
  /** The name of the record. */
  name: string
  onChoose: (state: State) => void
}

/** The state of a record within a list, where another one can be chosen at once. */
export function StateMenu<State extends string>({ states, state, stored, name, onChoose }: Props<State>) {
  const { t } = useTranslation('common')
  const options = useStateOptions(states)
  return (
    <DropdownMenu
      align="start"
      trigger={
        <button type="button" className="relative rounded-full">
          <StateBadge states={states} state={state} stored={stored} />{' '}
          <span className="sr-only">{t('changeStatus', 'Status of {{name}}', { name })}</span>
        </button>
      }
      entries={options.map(({ value, label }) => ({
        label,
        checked: value === state,
        onSelect: () => onChoose(value),
      }))}
    />
  )
}
