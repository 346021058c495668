/*
 * Asks for a name and details, then saves the open film as a template through a server function.
 * Pressing save only checks the form and sets isWaiting; an effect starts the mutation once no
 * clip is unsaved, either at once or when the last upload ends. The call carries the film's id and
 * not its content, so the document is saved first. Success closes the dialog with a message;
 * failure ends the waiting, so the button can be pressed again.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import type { MediaFiles } from '~/modules/videos/media/mediaFiles'
import { clipsOf, type VideoProject } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { useObservable } from '~/shared/editor/observable'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { videoTemplateTaxonomyQuery } from './videoTemplatesData'

type Uploads = ReturnType<MediaFiles['uploads']['get']>

/** The name of a clip whose file others can't see yet; null where all are stored. */
export function findUnsavedLocalMedia(film: Pick<VideoProject, 'tracks'>, uploads: Uploads): string | null {
  // A clip with a storage key waits while uploads has an entry under that key. One without a key
  // waits if its src is a blob address, which only this browser can open.
  const waiting = clipsOf(film).find(({ storageKey, src }) =>
    storageKey ? uploads[storageKey] !== undefined : src?.startsWith('blob:'),
  )
  if (!waiting) return null
  // An empty name is replaced too: the result has to be truthy, because the dialog tests it to see
  // whether a clip is still waiting.
  return waiting.name || translations.t('videos:templates.untitledClip', 'Untitled clip')
}

/** Makes a template of the open film, which itself stays as it is. Saving waits for files that are still on their way. */
export function SaveFilmTemplateDialog({ name: filmName, onClose }: { name: string; onClose: () => void }) {
  const { t } = useTranslation('videos')
  const queryClient = useQueryClient()
  const { id: design_id, content, files, session, workspaceId } = useFilmEditor()
  const film = useObservable(content)
  const unsaved = findUnsavedLocalMedia(film, useObservable(files.uploads))
  const { data: taxonomy } = useQuery(videoTemplateTaxonomyQuery(workspaceId))
  // Made once per dialog, so trying again after a failure sends the same id, and the link in the
  // success message can name the template.
  const [id] = useState(() => crypto.randomUUID())
  const [isWaiting, setWaiting] = useState(false)
  const first = { name: filmName, description: '', category: '', tags: [] as string[] }
  const form = useForm(first, (values) => ({
    name: !values.name.trim() && t('templates.needsName', 'The template needs a name'),
  }))
  const save = useMutation({
    mutationFn: async () => {
      // Only false counts as a failed save; the throw then skips the call below and leads to
      // onError.
      if ((await session.saveDocument('manual')) === false)
        throw new Error(t('editor:export.unsaved', 'The latest changes could not be saved'))
      // Taking these two out leaves name and tags in said. A description made only of spaces is
      // sent as null.
      const { description, category, ...said } = form.values
      const details = { description: description.trim() || null, category: category || null }
      await callFunction('save-template', { id, design_id, ...said, ...details })
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      showToast({
        title: t('templates:savedSuccessfully', 'Template saved successfully'),
        text: t('templates.savedText', 'It is a draft: set what others may change, then publish it.'),
        action: {
          label: t('templates:openTemplate', 'Open template'),
          onClick: () => location.assign(`/create/video-editor/editor?template=${id}&panel=restrictions`),
        },
      })
      onClose()
    },
    onError: () => setWaiting(false),
    meta: { failureTitle: t('templates:notSaved', 'The template could not be saved') },
  })
  // Holds the newest mutate, so that the effect that starts the save depends only on the waiting
  // and the uploads. A change of mutate itself can't start a second save.
  const begin = useRef(save.mutate)
  useEffect(() => void (begin.current = save.mutate), [save.mutate])
  // If nothing is unsaved when the button is pressed, the save starts right after that render;
  // otherwise the change of unsaved to null runs this again.
  useEffect(() => {
    if (isWaiting && !unsaved) begin.current()
  }, [isWaiting, unsaved])
  const places = [...(taxonomy?.categories ?? []), ...(taxonomy?.collections ?? [])]
  return (
    <Dialog
      size="sm"
      title={t('templates:saveAs', 'Save as template')}
      text={t('templates:saveAsText', 'Others can use it once you publish it.')}
      onClose={onClose}
      action={{
        label: t('templates:save', 'Save template'),
        loading: isWaiting,
        onClick: () => form.check() && setWaiting(true),
      }}
    >
      <div className="grid gap-4">
        <TextField label={t('templates:name', 'Name')} {...form.field('name')} />
        <Textarea label={t('templates.description', 'Description')} rows={2} {...form.field('description')} />
        {places.length > 0 && (
          <Select
            label={t('templates.category', 'Category')}
            options={[
              { value: '', label: t('templates.noCategory', 'None') },
              ...places.map(({ id: value, name }) => ({ value, label: name })),
            ]}
            {...form.field('category')}
          />
        )}
        <TagInput label={t('templates.tags', 'Tags')} {...form.field('tags')} />
        {unsaved && (
          <output className="text-sm text-muted-foreground">
            {t('templates.stillUploading', '“{{name}}” is still uploading. The template is saved once it is there.', {
              name: unsaved,
            })}
          </output>
        )}
      </div>
    </Dialog>
  )
}
