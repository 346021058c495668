import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { designNotesQuery, keepNotes, notesOf, type NotesChange, type NotesField, withNotes } from './designNotes'

const ofDesign = ['']

/** Notes and fields that people invent themselves, of the design or of the chosen elements. What is typed is kept once the field is left. */
export function DetailFields({ elementIds = ofDesign }: { elementIds?: string[] }) {
  const { t } = useTranslation('editor')
  const { design, designId, isGuest, beStored } = useCanvasEditor()
  const queryClient = useQueryClient()
  const query = designNotesQuery(designId)
  const { data: rows } = useQuery(query)
  const { details } = design.metadata.get()
  const known = notesOf(rows ?? [], elementIds[0] ?? '', isGuest ? undefined : details)
  const { mutate: keep } = useMutation({
    meta: { failureTitle: t('details.notKept', 'Your notes could not be saved') },
    mutationFn: async (change: NotesChange) => {
      await beStored()
      return keepNotes(designId, elementIds, change, t('details.notesOn', 'Notes on a design'))
    },
    onMutate: async (change) => {
      await queryClient.cancelQueries(query)
      queryClient.setQueryData(query.queryKey, (before = []) => withNotes(before, elementIds, change))
    },
    onError: () => queryClient.invalidateQueries(query),
  })
  const [notes, setNotes] = useState<string>()
  const [fields, setFields] = useState<NotesField[]>()
  const shown = fields ?? known.fields
  const keepFields = (next: NotesField[]) => {
    const whole = next.filter(({ name, value }) => name.trim() || value.trim())
    if (JSON.stringify(whole) !== JSON.stringify(known.fields)) keep({ fields: whole })
  }
  const change = (at: number, part: Partial<NotesField>) =>
    setFields(shown.map((field, index) => (index === at ? { ...field, ...part } : field)))
  const disabled = design.isReadOnly || !rows
  return (
    <div className="grid gap-3">
      <Textarea
        size="sm"
        rows={2}
        label={t('details.notes', 'Notes')}
        disabled={disabled}
        maxLength={5000}
        value={notes ?? known.notes}
        onChange={setNotes}
        onBlur={() => {
          if (notes !== undefined && notes !== known.notes) keep({ notes })
          setNotes(undefined)
        }}
      />
      {shown.map((field, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- a field has nothing else that stays while it is typed
        <div key={index} className="flex items-center gap-1.5">
          <div className="min-w-0 flex-1">
            <TextField
              size="sm"
              hideLabel
              label={t('details.fieldName', 'Name of field {{number}}', { number: index + 1 })}
              placeholder={t('details.name', 'Name')}
              disabled={disabled}
              maxLength={100}
              value={field.name}
              onChange={(name) => change(index, { name })}
              onBlur={() => keepFields(shown)}
            />
          </div>
          <div className="min-w-0 flex-1">
            <TextField
              size="sm"
              hideLabel
              label={t('details.fieldValue', 'Value of field {{number}}', { number: index + 1 })}
              placeholder={t('details.value', 'Value')}
              disabled={disabled}
              maxLength={500}
              value={field.value}
              onChange={(value) => change(index, { value })}
              onBlur={() => keepFields(shown)}
            />
          </div>
          {!disabled && (
            <IconButton
              size="sm"
              icon={X}
              label={t('details.removeField', 'Remove field {{number}}', { number: index + 1 })}
              onClick={() => {
                const left = shown.toSpliced(index, 1)
                setFields(left)
                keepFields(left)
              }}
            />
          )}
        </div>
      ))}
      {!disabled && (
        <div>
          <Button size="sm" variant="ghost" icon={Plus} onClick={() => setFields([...shown, { name: '', value: '' }])}>
            {t('details.addField', 'Add field')}
          </Button>
        </div>
      )}
    </div>
  )
}
