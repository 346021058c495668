/*
 * Writes a new text into the personal library or changes a kept one, depending on whether an asset
 * is given. The fields are state of the form and are read from the props at mounting only, so
 * whoever shows it has to change its key to switch to another text. Saving trims the fields, sends
 * them, and closes the form after success; after a failure it stays open with what was typed.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { useCreatePersonalAsset, useUpdatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** The one that is changed; a new one without it. */
  asset?: BrandAssetRow
  /** With which a new one begins. */
  firstWords?: string
  /**
   * Used for a new text only; without it the text lies in no folder.
   */
  folderId?: string
  onClose: () => void
}

/** Keeps a text in the person's own library. */
export function TextForm({ asset, firstWords = '', folderId, onClose }: Props) {
  const { t } = useTranslation('editor')
  /** Sent again it is still the same text. */
  const [id] = useState(() => asset?.id ?? crypto.randomUUID())
  const [name, setName] = useState(asset?.name ?? '')
  const [content, setContent] = useState(asset ? wordsOf(asset) : firstWords)
  const failure = { failureTitle: t('textLibrary.failedToSaveTextAsset', 'Failed to save text asset') }
  // Hooks cannot depend on a condition, so both are set up and saving picks one of them.
  const [create, update] = [useCreatePersonalAsset(failure), useUpdatePersonalAsset(failure)]
  const saveTextAsset = () => {
    // A text of nothing but spaces is refused here, before any request.
    const text_content = content.trim()
    if (!text_content) {
      return showToast({
        id: 'own-text',
        kind: 'error',
        title: t('textLibrary.enterTextContent', 'Please enter text content'),
      })
    }
    // A name is optional: spaces alone give the same words that the field shows as its
    // placeholder.
    const fields = { id, name: name.trim() || t('textLibrary.untitled', 'Untitled text'), data: { text_content } }
    // Both messages of this form share one id. React Query skips this callback if the form has
    // been closed before the answer comes.
    const onSuccess = () => {
      showToast({ id: 'own-text', title: t('textLibrary.textAssetSaved', 'Text asset saved') })
      onClose()
    }
    // A change sends no folder and no class, so editing from within another view does not move the
    // text.
    if (asset) return update.mutate(fields, { onSuccess })
    const place = { asset_class: 'text', mime_type: 'text/plain', tags: [], folder_id: folderId ?? null }
    return create.mutate({ ...fields, ...place }, { onSuccess })
  }
  return (
    <form
      className="mb-4 grid gap-3 border-b pb-4"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself, which would load the page again.
        event.preventDefault()
        saveTextAsset()
      }}
    >
      <Textarea
        size="sm"
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for it
        autoFocus
        label={t('textLibrary.content', 'Text')}
        rows={3}
        value={content}
        onChange={setContent}
      />
      <TextField
        size="sm"
        label={t('textLibrary.name', 'Name')}
        placeholder={t('textLibrary.untitled', 'Untitled text')}
        maxLength={200}
        autoComplete="off"
        value={name}
        onChange={setName}
      />
      <div className="flex justify-end gap-2">
        <Button size="sm" variant="ghost" onClick={onClose}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button size="sm" variant="primary" type="submit" loading={create.isPending || update.isPending}>
          {t('textLibrary.save', 'Save text')}
        </Button>
      </div>
    </form>
  )
}
