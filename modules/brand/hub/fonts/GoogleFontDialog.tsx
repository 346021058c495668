/*
 * Asks for the name of a web font, and through useFontChanges either adds it as a new family or
 * gives its name and forms to the family in `replaced`. What is typed is tidied and matched
 * against documentFonts, and the result goes alike into the mutation, the error text and onDone. A
 * success closes the dialog; a failure leaves it open with the reason at the field.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { documentFonts } from '~/packages/core/documents/webFonts'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { type FontFamily, nameOf } from './fontFamilies'
import { useFontChanges } from './useFontChanges'

type Props = {
  /** The family that the web font takes the place of; without one it is added. */
  replaced?: FontFamily
  folderId?: string | null
  onDone?: (name: string) => void
  onClose: () => void
}

/** Finds a web font by its name, and adds it or puts it in the place of another. */
export function GoogleFontDialog({ replaced, folderId = null, onDone, onClose }: Props) {
  const { t } = useTranslation('brand')
  const { addGoogleFont, replace, explain } = useFontChanges()
  const [name, setName] = useState('')
  const [problem, setProblem] = useState<string>()
  const typed = name.trim().replace(/\s+/g, ' ')
  // The list's spelling wins over the typed one: where documentFonts holds “Work Sans”, “ work
  // sans” becomes that. A name that the list lacks is still sent, for the font service to decide.
  const known = documentFonts.find((one) => one.toLowerCase() === typed.toLowerCase()) ?? typed
  const options = {
    onSuccess: () => {
      onDone?.(known)
      onClose()
    },
    // `explain` tells an unknown font by comparing the error's message with the name, so it must
    // get the same `known` that was sent.
    onError: (error: Error) => setProblem(explain(known, error, replaced !== undefined)),
  }
  const send = () => {
    if (!typed) return setProblem(t('fonts.nameMissing', 'Type the name of a font'))
    if (replaced) replace.mutate({ family: replaced, name: known }, options)
    else addGoogleFont.mutate({ name: known, folderId }, options)
  }
  // Without the check of `typed`, an empty field would suggest the first five fonts, as each name
  // starts with an empty string.
  const near = documentFonts.filter((one) => typed && one.toLowerCase().startsWith(typed.toLowerCase())).slice(0, 5)
  return (
    <Dialog
      size="sm"
      title={
        replaced
          ? t('fonts.replaceTitle', 'Replace “{{name}}”', { name: nameOf(replaced) })
          : t('fonts.addWeb', 'Add a web font')
      }
      onClose={onClose}
      action={{
        label: replaced ? t('fonts.replace', 'Replace') : t('fonts.add', 'Add'),
        loading: addGoogleFont.isPending || replace.isPending,
        onClick: send,
      }}
    >
      <TextField
        label={t('fonts.webName', 'Name of the web font')}
        placeholder="Work Sans"
        required
        maxLength={100}
        value={name}
        problem={problem}
        onChange={(next) => {
          setName(next)
          setProblem(undefined)
        }}
      />
      {near.length > 0 && !near.includes(name) && (
        <ul aria-label={t('fonts.near', 'Web fonts')} className="mt-2 flex flex-wrap gap-1.5">
          {near.map((one) => (
            <li key={one}>
              <button
                type="button"
                onClick={() => setName(one)}
                className="h-7 rounded-full border px-3 text-sm hover:bg-hover pointer-coarse:h-9"
              >
                {one}
              </button>
            </li>
          ))}
        </ul>
      )}
    </Dialog>
  )
}
