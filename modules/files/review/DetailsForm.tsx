/*
 * Edits title, tags and description of one file within a review queue. Submitting compares the
 * tidied fields with the stored ones: without a difference the file is skipped, otherwise the
 * change is sent and the queue moves on. The fields live in local state until then, so skipping
 * drops what was typed.
 */
import { ArrowRight } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useFileChanges } from '~/modules/files/services/useFileChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Kbd } from '~/shared/ui/Kbd'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { ReviewProps } from './reviewProps'

/** What a file is called and found by. Enter saves it and leads to the next one. */
export function DetailsForm({ file, next, skip }: ReviewProps) {
  const { t } = useTranslation('tidy')
  const { change } = useFileChanges()
  // The file is read only for the first render. FileQueue gives its section the file's id as key,
  // so another file mounts a new form with its own values.
  const [title, setTitle] = useState(file.title ?? '')
  const [tags, setTags] = useState(file.tags ?? [])
  const [description, setDescription] = useState(file.description ?? '')
  const form = useRef<HTMLFormElement>(null)
  // The keyboard goes on where it left the last file. By touch it would open over the picture.
  useEffect(() => {
    // The first input is the title. preventScroll keeps the page where it is while the focus
    // moves.
    if (matchMedia('(pointer: fine)').matches) form.current?.querySelector('input')?.focus({ preventScroll: true })
  }, [])
  const save = () => {
    // Text of nothing but spaces becomes null, and " Kiln " is stored as "Kiln".
    const written = { title: title.trim() || null, tags, description: description.trim() || null }
    // Missing tags become an empty list here as they do in the state. Otherwise an untouched file
    // without tags would look changed.
    const before = { title: file.title, tags: file.tags ?? [], description: file.description }
    // The text comparison needs both objects to name their fields in the same order. The order of
    // the tags counts too, so moving one is a change.
    if (JSON.stringify(written) === JSON.stringify(before)) return skip()
    change.mutate({ changes: [{ id: file.id, ...written }], title: t('detailsSaved', 'Details saved') })
    // Does not wait for the server. The queue gets the values just written and recognises the file
    // by them later.
    next(written)
  }
  return (
    <form
      ref={form}
      className="grid gap-4"
      onSubmit={(event) => {
        event.preventDefault()
        // Relies on the title being the first input in the form and the tag field the second. With
        // the focus anywhere else, as on the button, submitting saves at once.
        const [first, second] = event.currentTarget.querySelectorAll('input')
        // From the title Enter leads to the tags, as long as there are none.
        if (document.activeElement === first && tags.length === 0) second?.focus()
        else save()
      }}
    >
      <div>
        <h2 className="heading truncate text-lg">{file.name}</h2>
        <p className="text-sm text-muted-foreground">{t('detailsUse', 'A title and tags help others find it')}</p>
      </div>
      <TextField label={t('files:title', 'Title')} value={title} onChange={setTitle} />
      <TagInput
        label={t('files:tags', 'Tags')}
        value={tags}
        onChange={setTags}
        placeholder={t('tagsPlaceholder', 'Type one and press Enter')}
      />
      <Textarea label={t('files:description', 'Description')} rows={3} value={description} onChange={setDescription} />
      <div className="flex flex-wrap items-center gap-2">
        <Button type="submit" variant="primary" icon={ArrowRight}>
          {t('saveAndNext', 'Save and next')}
        </Button>
        <Button variant="ghost" onClick={skip}>
          {t('skip', 'Skip')}
        </Button>
        <span className="ms-auto text-xs text-subtle-foreground max-md:hidden">
          <Kbd keys="Enter" />
        </span>
      </div>
    </form>
  )
}
