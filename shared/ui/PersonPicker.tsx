import { OptionField, type OptionFieldLook } from './OptionField'
import { OptionTagsField } from './OptionTagsField'

export type PickedPerson = { id: string; name: string; url?: string | null; note?: string; keywords?: string }

type Props = Omit<OptionFieldLook, 'inset'> & { people: PickedPerson[] } & (
    | { multiple?: false; value: string | null | undefined; onChange: (id: string | null) => void }
    | { multiple: true; closesOnChoice?: boolean; value: string[]; onChange: (ids: string[]) => void }
  )

/** One or several people by their faces. */
export function PersonPicker({ people, ...field }: Props) {
  const options = people.map(({ id, name, url, note, keywords }) => ({
    value: id,
    label: name,
    note,
    keywords,
    face: { url },
  }))
  if (field.multiple) {
    const { multiple: _, value, onChange, ...look } = field
    return (
      <OptionTagsField
        {...look}
        options={options}
        chosen={value.flatMap((id) => options.find((option) => option.value === id) ?? [])}
        onChoose={(chosen) => onChange(chosen.map((option) => option.value))}
      />
    )
  }
  const { multiple: _, value, onChange, ...look } = field
  return (
    <OptionField
      {...look}
      options={options}
      chosen={options.find((option) => option.value === value)}
      onChoose={(option) => onChange(option?.value ?? null)}
    />
  )
}
