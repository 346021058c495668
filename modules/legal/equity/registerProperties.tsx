import { Link } from 'react-router'
import { ChoiceProperty } from '~/shared/records/properties'
import { saveOutcome } from '~/shared/records/saveOutcome'
import type { Option } from '~/shared/ui/options'
import { Property } from '~/shared/ui/Property'
import { holderList } from './equity'
import { HolderPicker } from './HolderPicker'
import { useRegister } from './useEquity'

type HolderProps = {
  label: string
  id: string | null
  name: string | undefined
  /** Without it the holder can only be read. */
  save?: (id: string | null) => Promise<unknown>
}

/** Somebody in the register, as a property of something else. */
export function HolderProperty({ label, id, name = '', save }: HolderProps) {
  const value: Option | null = id ? { value: id, label: name, face: {} } : null
  return (
    <Property
      label={label}
      value={value}
      isLink={value !== null}
      savesAtOnce
      onSave={save && ((next) => saveOutcome(save(next?.value ?? null)))}
      show={(holder) =>
        holder && (
          <Link to={`${holderList.href}/${holder.value}`} className="touch-target relative hover:underline">
            {holder.label}
          </Link>
        )
      }
      edit={(field) => <HolderPicker {...field} isKnown />}
    />
  )
}

type ClassProps = { label: string; id: string | null; save?: (id: string | null) => Promise<unknown> }

export function ShareClassProperty({ label, id, save }: ClassProps) {
  const { classes } = useRegister()
  const options = (classes.data ?? []).map((one) => ({ value: one.id, label: one.class_name }))
  return (
    <ChoiceProperty
      label={label}
      options={options}
      value={id}
      show={(chosen) => options.find(({ value }) => value === chosen)?.label}
      save={save}
    />
  )
}
