/*
 * Asks a backend function which tags fit the given files and lets somebody add them singly or add
 * the surest ones together. Both ways run the same mutation, which takes a list of suggestions and
 * applies them one after another. Names that were applied are remembered in taken, and the visible
 * list is worked out from the answer minus those names. The answer itself is therefore never
 * changed or fetched again while the dialog is open.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Check, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'

/**
 * Taken from the answer of the function, so the type follows when that answer changes: NonNullable
 * drops a missing list, and [number] picks one entry of it.
 */
type Suggestion = NonNullable<FunctionAnswer<'dam-tag-operations'>['suggestions']>[number]

/** From here on a suggestion is sure enough to be taken up with others. */
const sure = 0.8
/**
 * Upper limit of files that one request for suggestions covers. Of 1200 selected files, the first
 * 1000 are looked at.
 */
const most = 1000

/** Tags that fit some of the files, taken up one by one or all sure ones at once. */
export function SmartTagSuggestions({ files, onClose }: { files: LibraryFile[]; onClose: () => void }) {
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  // The workspace of the first file stands for all of them, so the list must not mix files of
  // several workspaces.
  const workspace_id = files[0]?.workspace_id
  const asset_ids = files.slice(0, most).map(({ id }) => id)
  // An endless staleTime keeps the list from being replaced while somebody works through it. With
  // gcTime 0 the answer is dropped on closing, so the next opening asks anew.
  const query = useQuery({
    queryKey: ['smart-tags', asset_ids],
    queryFn: () => callFunction('dam-tag-operations', { operation: 'suggest', workspace_id, asset_ids }),
    staleTime: Infinity,
    gcTime: 0,
  })
  const [taken, setTaken] = useState<string[]>([])
  const apply = useMutation({
    // The tags go out in turn, each awaited before the next. If the second of three fails, the
    // first stays applied and is gone from the list, while the other two can still be chosen.
    mutationFn: async (suggestions: Suggestion[]) => {
      // A set of ids, so a file that gets several tags counts once: one tag on files A and B and
      // another on B and C make 3 files, not 4.
      const tagged = new Set<string>()
      for (const { name, assetIds } of suggestions) {
        const wish = { operation: 'apply', workspace_id, asset_ids: assetIds, add: [name] }
        for (const { id } of await callFunction('dam-tag-operations', wish, 'files')) tagged.add(id)
        // Noted after each call instead of at the end, so that a later failure does not bring back
        // names already applied.
        setTaken((before) => [...before, name])
      }
      return tagged.size
    },
    onSuccess: (assetCount, suggestions) => {
      // One suggestion is reported by its name, several by their number. The check of only besides
      // the length is there for the type, as the first entry of an array may be undefined.
      const [only] = suggestions
      if (suggestions.length === 1 && only) {
        const { name } = only
        const text =
          assetCount > 0
            ? t('smartTags.tagAppliedToAssets', '"{{name}}" added to {{count}} asset(s).', { name, count: assetCount })
            : t('smartTags.tagAddedToLibrary', '"{{name}}" added to your tag library.', { name })
        return showToast({ title: t('smartTags.tagAppliedTitle', 'Tag applied'), text })
      }
      const counts = { tagCount: suggestions.length, assetCount }
      showToast({
        title: t('smartTags.tagsAppliedTitle', 'Tags applied'),
        text:
          assetCount > 0
            ? t('smartTags.addedTagsToAssets', 'Added {{tagCount}} tags to {{assetCount}} assets.', counts)
            : t('smartTags.addedTags', 'Added {{tagCount}} tags.', counts),
      })
    },
    // Runs after a failure too, because some of the tags may have been written before it. The
    // lists of files and the workspace's tags are both made stale.
    onSettled: () => {
      for (const list of [...fileQueries, 'workspace-tags']) void queryClient.invalidateQueries({ queryKey: [list] })
    },
    meta: { failureTitle: t('smartTags.couldNotAddTags', 'Could not add the selected tags. Please try again.') },
  })
  const open = query.data?.suggestions?.filter(({ name }) => !taken.includes(name)) ?? []
  // The limit itself counts: 0.8 is in, 0.79 is not. The button for all of them appears from two
  // on, since a single one has its own button in the list.
  const sureOnes = open.filter(({ confidence }) => confidence >= sure)
  return (
    <Dialog
      size="sm"
      title={t('smartTags.title', 'Suggested tags')}
      onClose={onClose}
      footer={
        sureOnes.length > 1 && (
          <Button icon={Sparkles} loading={apply.isPending} onClick={() => apply.mutate(sureOnes)}>
            {t('smartTags.applyAll', 'Add the best matches')}
          </Button>
        )
      }
    >
      {query.data?.source === 'names' && (
        <div className="pb-3">
          <MissingAI
            text={t('smartTags.byNames', 'AI is not available here yet. These words come from the names of the files.')}
          />
        </div>
      )}
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('smartTags.failed', 'No tags could be suggested. Try again in a moment.')}
      >
        {() =>
          open.length === 0 ? (
            <p className="text-sm text-subtle-foreground">{t('smartTags.none', 'Nothing else to suggest')}</p>
          ) : (
            <ul className="grid max-h-80 overflow-y-auto">
              {open.map((suggestion) => (
                <li key={suggestion.name} className="flex min-h-11 items-center gap-3 border-b text-sm last:border-0">
                  <span className="min-w-0 flex-1 truncate font-medium">{suggestion.name}</span>
                  <span className="tnum text-muted-foreground">
                    {t('smartTags.fits', {
                      defaultValue_one: 'fits {{count}} file',
                      defaultValue_other: 'fits {{count}} files',
                      count: suggestion.assetIds.length,
                    })}
                  </span>
                  <Button size="sm" icon={Check} disabled={apply.isPending} onClick={() => apply.mutate([suggestion])}>
                    {t('add', 'Add')}
                  </Button>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </Dialog>
  )
}
