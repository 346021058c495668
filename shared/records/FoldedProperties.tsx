import { useState, type ReactNode } from 'react'
import { AddProperty } from '~/shared/ui/AddProperty'
import { StartsOpen } from '~/shared/ui/startsOpen'

export type FoldedProperty = {
  label: string
  /** Waits in the menu until somebody wants it. */
  isEmpty?: boolean
  /** In place of opening its field, where there is only one value to choose. */
  onAdd?: () => void
  property: ReactNode
}

/** The properties that say something, and a menu of all others. */
export function FoldedProperties({ properties, canEdit }: { properties: FoldedProperty[]; canEdit: boolean }) {
  const [opened, setOpened] = useState<string[]>([])
  const isFolded = ({ label, isEmpty }: FoldedProperty) => isEmpty && !opened.includes(label)
  const folded = properties.filter(isFolded)
  return (
    <>
      {properties
        .filter((one) => !isFolded(one))
        .map(({ label, property }) => (
          <StartsOpen key={label} value={opened.includes(label)}>
            {property}
          </StartsOpen>
        ))}
      {canEdit && (
        <AddProperty
          entries={folded.map(({ label, onAdd }) => ({
            label,
            onSelect: onAdd ?? (() => setOpened((before) => [...before, label])),
          }))}
        />
      )}
    </>
  )
}
