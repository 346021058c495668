/*
 * Edits the tags of one or many files together. Two pieces of state are kept until saving: added
 * for tags picked or typed in the field, and ticked for changes to tags the files already have.
 * Saving turns both into one list to add and one to remove, so tags that nobody touched are left
 * as they are on each file.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { tagsQuery, useTagging } from '~/modules/files/services/tagsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'

/** The tags of one file or many: new ones, and those that some of them have. */
export function TagsDialog({ files, onClose }: { files: LibraryFile[]; onClose: () => void }) {
  const { t } = useTranslation('files')
  const { data: known = [] } = useQuery(tagsQuery(useWorkspaceId()))
  const tagging = useTagging(files)
  const [added, setAdded] = useState<string[]>([])
  /** Those that were ticked or unticked. */
  const [ticked, setTicked] = useState<Record<string, boolean>>({})
  // Counts how many of the files have each tag. With 3 files, a tag on all 3 shows as ticked and
  // one on 2 as 'mixed', until somebody changes it.
  const held = new Map<string, number>()
  for (const tag of files.flatMap(({ tags }) => tags ?? [])) held.set(tag, (held.get(tag) ?? 0) + 1)

  // Newly typed tags are not among the known ones yet, so they are joined in to be found as
  // options. The set removes doubles. Tags that every file has are left out of the options further
  // down, while partly held ones can still be picked.
  const names = [...new Set([...known.map(({ name }) => name), ...added])]
  const save = () => {
    // Looks only at boxes that were touched. A mixed tag left alone is in neither list. One that
    // was ticked and then unticked ends up under remove and does not return to mixed.
    const of = (wanted: boolean) => Object.keys(ticked).filter((tag) => ticked[tag] === wanted)
    tagging.mutate({ add: [...added, ...of(true)], remove: of(false) }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={t('tagsOf', {
        defaultValue_one: 'Tags of this file',
        defaultValue_other: 'Tags of {{count}} files',
        count: files.length,
      })}
      onClose={onClose}
      action={{
        label: t('save', 'Save'),
        loading: tagging.isPending,
        disabled: added.length === 0 && Object.keys(ticked).length === 0,
        onClick: save,
      }}
    >
      <div className="grid gap-4">
        <MultiSelect
          label={t('addTags', 'Add tags')}
          placeholder={t('addTagsHint', 'Type a word')}
          value={added}
          onChange={setAdded}
          options={names
            .filter((name) => held.get(name) !== files.length)
            .map((name) => ({ value: name, label: name }))}
          onCreate={(name) => setAdded([...added, name])}
        />
        {held.size > 0 && (
          <fieldset>
            <legend className="mb-2 text-sm font-medium">{t('heldTags', 'Current tags')}</legend>
            <div className="grid max-h-60 gap-2.5 overflow-y-auto">
              {[...held].map(([tag, count]) => (
                <Checkbox
                  key={tag}
                  label={tag}
                  value={ticked[tag] ?? (count === files.length || 'mixed')}
                  onChange={(isOn) => setTicked({ ...ticked, [tag]: isOn })}
                />
              ))}
            </div>
          </fieldset>
        )}
      </div>
    </Dialog>
  )
}
