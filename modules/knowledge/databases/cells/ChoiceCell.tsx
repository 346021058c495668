import { Search } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useId, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Input } from '~/shared/ui/Input'
import { OptionList, optionId } from '~/shared/ui/OptionList'
import { hasOption, nextOption, searchOptions } from '~/shared/ui/optionSearch'
import { Popover } from '~/shared/ui/Popover'
import { type Option, optionsOf, type Property } from '~/modules/knowledge/databases/databases'
import { cellFace } from './TypedCell'

/** Colours of new choices, one after the other. */
const colors = ['#2f5fc4', '#1f7a5a', '#a8492b', '#9a6a00', '#7a4fa3', '#1d7f8c', '#b03a6f', '#5f6270']

type Props = {
  label: string
  property: Property
  chosen: string[]
  isMultiple?: boolean
  onChange: (ids: string[]) => void
  /** Makes a choice that is not there yet; in a status within a group. */
  onCreate?: (option: Option, group?: string) => void
  children: ReactNode
}

/** A cell whose value is chosen from a list, in which new choices can be made. Escape puts back what was chosen before. */
export function ChoiceCell({ children, ...choices }: Props) {
  return (
    <Popover
      label={choices.label}
      startsInField
      trigger={
        <button type="button" data-cell aria-label={choices.label} className={cellFace}>
          {children}
        </button>
      }
    >
      {(close) => (
        <div className="-m-3">
          <Choices {...choices} onDone={close} />
        </div>
      )}
    </Popover>
  )
}

/** Heard before the popover closes by it, and is gone. */
function useEscape(onEscape: () => unknown) {
  const leave = useEffectEvent(onEscape)
  useEffect(() => {
    const press = (event: KeyboardEvent) => event.key === 'Escape' && leave()
    window.addEventListener('keydown', press, { capture: true })
    return () => window.removeEventListener('keydown', press, { capture: true })
  }, [])
}

type ChoicesProps = Omit<Props, 'children'> & { onDone: () => void }

const steps: Record<string, 1 | -1 | undefined> = { ArrowDown: 1, ArrowUp: -1 }
const dot = (color: string) => <span style={{ backgroundColor: color }} className="size-2 shrink-0 rounded-full" />

function Choices({ label, property, chosen, isMultiple, onChange, onCreate, onDone }: ChoicesProps) {
  const { t } = useTranslation('kb')
  const listId = useId()
  const [text, setText] = useState('')
  const [active, setActive] = useState(0)
  const [before] = useState(chosen)
  useEscape(() => before.join() !== chosen.join() && onChange(before))
  const { groups } = property.config
  const options = optionsOf(property).map(({ id, name: label, color }) => ({
    value: id,
    label,
    mark: dot(color),
    group: groups?.find((group) => group.options.some((option) => option.id === id))?.name,
  }))
  const name = text.trim()
  const isNew = onCreate !== undefined && name !== '' && !hasOption(options, name)
  const color = colors[options.length % colors.length] ?? '#5f6270'
  const creations = (isNew ? (groups ?? [{ id: '', name: '' }]) : []).map((group) => ({
    value: `new ${group.id}`,
    label: group.name
      ? t('database.createIn', 'Create “{{name}}” in {{group}}', { name, group: group.name })
      : t('database.create', 'Create “{{name}}”', { name }),
    mark: dot(color),
  }))
  const found = [...searchOptions(options, text), ...creations]

  const choose = (value: string | undefined) => {
    if (value === undefined) return
    let id = value
    if (value.startsWith('new ')) {
      id = crypto.randomUUID()
      onCreate?.({ id, name, color }, value.slice(4) || undefined)
      setText('')
    }
    if (!isMultiple) {
      onChange([id])
      onDone()
    } else onChange(chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id])
  }
  return (
    <>
      <Input
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- it is a field, which searches the list below it
        role="combobox"
        aria-expanded
        aria-controls={listId}
        aria-activedescendant={found[active] && optionId(listId, active)}
        aria-label={onCreate ? t('database.findOrCreate', 'Find or create') : t('database.find', 'Find')}
        placeholder={onCreate ? t('database.findOrCreate', 'Find or create') : t('database.find', 'Find')}
        prefix={<Search size={14} aria-hidden />}
        value={text}
        onChange={(next) => {
          setText(next)
          setActive(0)
        }}
        onKeyDown={(event) => {
          const step = steps[event.key]
          if (step) setActive(nextOption(found, active, step))
          else if (event.key === 'Enter') choose(found[active]?.value)
          else return
          event.preventDefault()
        }}
      />
      <div className="pt-1">
        <OptionList
          id={listId}
          label={label}
          options={found}
          active={active}
          onActive={setActive}
          isChosen={({ value }) => chosen.includes(value)}
          onChoose={({ value }) => choose(value)}
          isMultiple={isMultiple}
        />
      </div>
    </>
  )
}
