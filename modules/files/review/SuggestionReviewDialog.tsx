/*
 * Lets a person change the proposed tags or folder, the title and the description, then accepts
 * the result. The fields work on a copy made by `editedFrom`; on accepting, `overridesOf` compares
 * that copy with the suggestion and hands on only the differences. Closing in any other way drops
 * the copy, and nothing is sent.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { editedFrom, overridesOf, type Overrides, type Suggestion } from './suggestions'

/**
 * The options of the select carry text, so a folder of null travels as this word and is turned
 * back into null on change. It must not equal the id of a folder.
 */
const top = 'top'

/**
 * `onApprove` gets undefined when nothing differs from the proposal, which accepts it as it
 * stands.
 */
type Props = { suggestion: Suggestion; onApprove: (overrides?: Overrides) => void; onClose: () => void }

/** Corrects a suggestion before it is accepted. */
export function SuggestionReviewDialog({ suggestion, onApprove, onClose }: Props) {
  const { t } = useTranslation('tidy')
  // Empty until loaded, so at first only the top level is on offer. Personal folders are left out
  // of the options.
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  // Read once, when the dialog appears. A different suggestion needs a newly mounted dialog, or
  // the fields would keep the words of the earlier one.
  const [edited, setEdited] = useState(() => editedFrom(suggestion))
  // Merges into the values of the current render, so two fields to be changed in one event belong
  // in one call.
  const change = (part: Partial<typeof edited>) => setEdited({ ...edited, ...part })
  return (
    <Dialog
      size="sm"
      title={t('reviewTitle', 'Review suggestion')}
      text={suggestion.asset?.name}
      onClose={onClose}
      action={{
        label: t('accept', 'Accept'),
        // Closes at once, without waiting for the server to answer.
        onClick: () => {
          onApprove(overridesOf(suggestion, edited))
          onClose()
        },
      }}
    >
      <div className="grid gap-4">
        {suggestion.suggestion_type === 'auto_tag' ? (
          <TagInput label={t('files:tags', 'Tags')} value={edited.tags} onChange={(tags) => change({ tags })} />
        ) : (
          <Select
            label={t('files:folder', 'Folder')}
            value={edited.folderId ?? top}
            onChange={(id) => change({ folderId: id === top ? null : id })}
            options={[
              { value: top, label: t('topLevel', 'Files, the top level') },
              ...folders.filter((folder) => !folder.is_personal).map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
        )}
        <TextField label={t('files:title', 'Title')} value={edited.title} onChange={(title) => change({ title })} />
        <Textarea
          label={t('files:description', 'Description')}
          rows={2}
          value={edited.description}
          onChange={(description) => change({ description })}
        />
      </div>
    </Dialog>
  )
}
