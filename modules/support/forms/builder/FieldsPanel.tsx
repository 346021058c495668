import { ArrowDown, ArrowUp, GripVertical, Trash2 } from 'lucide-react'
import { useState, type DragEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fieldTypes, type ContactFormField, type FormFieldType } from '~/packages/core/forms/contactForm'
import { uploadLimits } from '~/packages/core/forms/uploadPolicy'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { showToast } from '~/shared/ui/showToast'
import { fieldIcons } from './fieldIcons'
import { useFormEditor } from './formEditor'

/** The fields of a form, to be dragged into their order, and the kinds that can be added. */
export function FieldsPanel() {
  const { t } = useTranslation('forms')
  const editor = useFormEditor()
  const { fields } = useObservable(editor.content)
  const add = (type: FormFieldType) => {
    if (editor.addField(type)) return
    const count = uploadLimits.maxFileFieldsPerForm
    const title = t('forms.maxFileFields', 'A form can have at most {{count}} file upload fields', { count })
    showToast({ kind: 'error', title })
  }
  return (
    <div className="min-h-0 overflow-y-auto pb-4">
      {fields.length > 0 && <FieldList fields={fields} />}
      <h3 className="px-4 pt-4 pb-2 text-xs text-muted-foreground">{t('addField', 'Add a field')}</h3>
      <div className="grid grid-cols-2 gap-2 px-4">
        {Object.entries(fieldTypes).map(([type, { key, english }]) => {
          const Icon = fieldIcons[type as FormFieldType]
          return (
            <button
              key={type}
              type="button"
              onClick={() => add(type as FormFieldType)}
              className={classes(
                'flex h-9 min-w-0 items-center gap-2 rounded-md border bg-card px-2.5 text-sm hover:bg-hover',
                type === 'multiselect' && 'col-span-2',
              )}
            >
              <Icon size={16} aria-hidden className="shrink-0 text-muted-foreground" />
              <span className="truncate">{t(key, english)}</span>
            </button>
          )
        })}
      </div>
    </div>
  )
}

function FieldList({ fields }: { fields: ContactFormField[] }) {
  const { t } = useTranslation('forms')
  const { moveField } = useFormEditor()
  const [dragged, setDragged] = useState<string>()
  const [target, setTarget] = useState<number>()
  /** Before which field the dragged one would stand. */
  const over = (event: DragEvent, place: number) => {
    if (!dragged) return
    event.preventDefault()
    const { top, height } = event.currentTarget.getBoundingClientRect()
    setTarget(event.clientY > top + height / 2 ? place + 1 : place)
  }
  const end = () => {
    setDragged(undefined)
    setTarget(undefined)
  }
  const drop = () => {
    const from = fields.findIndex(({ id }) => id === dragged)
    if (dragged && target !== undefined) moveField(dragged, target > from ? target - 1 : target)
    end()
  }
  return (
    <ol aria-label={t('fields', 'Fields')}>
      {fields.map((field, place) => (
        // Keys and the menu of each row move it, too.
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
        <li
          key={field.id}
          draggable
          onDragStart={(event) => {
            event.dataTransfer.effectAllowed = 'move'
            setDragged(field.id)
          }}
          onDragOver={(event) => over(event, place)}
          onDrop={drop}
          onDragEnd={end}
          className={classes(
            'relative',
            field.id === dragged && 'opacity-40',
            target === place && 'before:absolute before:inset-x-2 before:-top-px before:h-0.5 before:bg-primary',
            target === fields.length &&
              place === fields.length - 1 &&
              'after:absolute after:inset-x-2 after:-bottom-px after:h-0.5 after:bg-primary',
          )}
        >
          <FieldRow field={field} place={place} count={fields.length} />
        </li>
      ))}
    </ol>
  )
}

function FieldRow({ field, place, count }: { field: ContactFormField; place: number; count: number }) {
  const { t } = useTranslation('forms')
  const { selected, moveField, removeField } = useFormEditor()
  const isSelected = useObservable(selected) === field.id
  const Icon = fieldIcons[field.type]
  const { key, english } = fieldTypes[field.type]
  const name = field.label || t(key, english)
  const up = { label: t('moveUp', 'Move up'), icon: ArrowUp, shortcut: '⌥↑', disabled: place === 0 }
  const down = { label: t('moveDown', 'Move down'), icon: ArrowDown, shortcut: '⌥↓', disabled: place === count - 1 }
  return (
    <div
      className={classes('flex h-9 items-center gap-1 ps-2 pe-2', isSelected ? 'bg-primary-soft' : 'hover:bg-hover')}
    >
      <GripVertical size={14} aria-hidden className="shrink-0 cursor-grab text-subtle-foreground" />
      <button
        type="button"
        aria-pressed={isSelected}
        onClick={() => selected.set(field.id)}
        onKeyDown={(event) => {
          const step = event.altKey ? ({ ArrowUp: -1, ArrowDown: 1 }[event.key] ?? 0) : 0
          if (!step) return
          event.preventDefault()
          moveField(field.id, place + step)
        }}
        className="ring-inset-focus flex h-full min-w-0 flex-1 items-center gap-2 text-start text-sm"
      >
        <Icon size={16} aria-hidden className="shrink-0 text-muted-foreground" />
        <span className="truncate">{name}</span>
        {field.required && (
          <span aria-label={t('isRequired', 'Required')} className="text-red-text">
            *
          </span>
        )}
      </button>
      <MoreMenu
        size="sm"
        name={name}
        entries={[
          { ...up, onSelect: () => moveField(field.id, place - 1) },
          { ...down, onSelect: () => moveField(field.id, place + 1) },
          'line',
          {
            label: t('removeField', 'Remove field'),
            icon: Trash2,
            danger: true,
            onSelect: () => removeField(field.id),
          },
        ]}
      />
    </div>
  )
}
