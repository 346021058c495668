/*
 * Starts organizing the given files as soon as it opens and follows the run file by file.
 * Progress, failures and applied changes come from useBulkAiOrganize, and the dialog only puts
 * them into words. While the run goes on, the footer offers to stop it, and closing the dialog
 * does the same instead of shutting it. Afterwards changes can be undone, one file at a time or
 * all together.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery } from '@tanstack/react-query'
import { Undo2 } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { foldersQuery } from '~/modules/files/services/foldersData'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { useFilePictures } from '~/modules/files/services/useFilePictures'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { QueueThumbnail } from './QueueThumbnail'
import { useBulkAiOrganize, type Applied } from './useBulkAiOrganize'

/** Puts chosen files in order at once, says of each what changed or why it failed, and takes it back. */
export function OrganizeDialog({ files, onClose }: { files: LibraryFile[]; onClose: () => void }) {
  const { t } = useTranslation('tidy')
  // Needed only to name the folder that a file was moved to. Until the folders are loaded the list
  // is empty.
  const { data: folders = [] } = useQuery(foldersQuery(useWorkspaceId()))
  const {
    startBulkOrganize,
    cancel,
    isProcessing,
    progress,
    failedAssets,
    applied,
    source,
    takeBack,
    takenBack,
    refresh,
  } = useBulkAiOrganize()
  const pictureOf = useFilePictures(files)
  // An effect event reads the current files without being a dependency of the effect. The effect
  // can so keep its empty list and start the run on mount, not again whenever the parent passes a
  // new array.
  const begin = useEffectEvent(() => void startBulkOrganize(files.map(({ id }) => id)))
  useEffect(() => begin(), [])
  // Serves both the undo of one file and "Undo all", which pass one id or many. As they share one
  // mutation, its pending state holds back every undo button until it settles.
  const undo = useMutation({
    mutationFn: takeBack,
    // Where one failed, others are back by then.
    onSettled: refresh,
    meta: { failureTitle: t('organize.notUndone', 'The changes could not be undone') },
  })
  // Joins what happened to a file into one line. Two new tags and a new title give "Tags: …" and
  // "Title: …" with a dot between them, and a file that was looked at but left as it was gives
  // "Nothing to change".
  const wordsOf = ({ tags, title, folder }: Applied) => {
    // Stays null without a move. For a move to a folder that is not in the loaded list the name is
    // empty, so the sentence has no undefined in it.
    const place = folder && (folders.find(({ id }) => id === folder.after)?.name ?? '')
    const facts = [
      tags.length > 0 && t('organize.tags', 'Tags: {{tags}}', { tags: tags.join(comma()) }),
      title && t('organize.title', 'Title: {{title}}', { title }),
      folder && t('organize.moved', 'Moved to {{folder}}', { folder: place }),
    ]
    // The parts that do not apply are false or null, and the filter removes them before joining.
    return facts.filter(Boolean).join(' · ') || t('organize.same', 'Nothing to change')
  }
  // A file can have an entry in `applied` without any change in it. This tells the two apart, so
  // that undo is offered only where there is something to take back.
  const isChanged = ({ tags, title, folder }: Applied) => tags.length > 0 || title !== null || folder !== null
  // Collects the ids for "Undo all". flatMap drops the empty arrays and keeps each id whole, since
  // it flattens arrays and not strings.
  const changed = Object.entries(applied).flatMap(([id, one]) => (isChanged(one) ? id : []))
  // Failed files count as seen, or the bar would never fill after a failure. With 3 completed and
  // 1 failed of 8 the text says 4 of 8 and the bar stands at 0.5. While the total is still 0 the
  // bar gets 0, which avoids dividing by it.
  const seen = progress.completed + progress.failed
  return (
    <Dialog
      title={t('organize.heading', 'AI organize')}
      onClose={() => (isProcessing ? cancel() : onClose())}
      footer={
        <span className="flex flex-1 flex-wrap items-center gap-2">
          {isProcessing ? (
            <Button onClick={cancel}>{t('stop', 'Stop')}</Button>
          ) : (
            changed.length > 0 && (
              <Button icon={Undo2} loading={undo.isPending} onClick={() => undo.mutate(changed)}>
                {t('organize.undoAll', 'Undo all')}
              </Button>
            )
          )}
          {!isProcessing && (
            <span className="ms-auto">
              <Button variant="primary" onClick={onClose}>
                {t('organize.done', 'Done')}
              </Button>
            </span>
          )}
        </span>
      }
    >
      <div aria-live="polite" className="mb-3 grid gap-2 text-sm">
        {source === 'names' && (
          <MissingAI
            text={t(
              'organize.byNames',
              'AI is not available here yet. Tags come from the names of the files, and from files beside them.',
            )}
          />
        )}
        <p className="tnum text-muted-foreground">
          {t('organize.progress', '{{seen}} of {{total}} files', { seen, total: progress.total })}
          {progress.failed > 0 && ` · ${t('runFacts.failed', '{{count}} failed', { count: progress.failed })}`}
        </p>
        {isProcessing && (
          <Progress label={t('organize.heading', 'AI organize')} value={progress.total ? seen / progress.total : 0} />
        )}
      </div>
      <ul className="grid max-h-96 overflow-y-auto">
        {files.map((file) => {
          // Undefined as long as nothing is recorded for the file. The line below the name takes
          // the first that applies: failure, recorded changes, undone, being looked at, and last
          // the resting word. "Undone" can therefore appear only once the file has no entry in
          // `applied`.
          const changes = applied[file.id]
          const failure = failedAssets.find(({ id }) => id === file.id)
          // The same file without a result is still waiting during the run, but was left unchanged
          // once the run has ended or been stopped.
          const waits = isProcessing ? t('organize.waits', 'Waiting') : t('organize.untouched', 'Unchanged')
          return (
            <li key={file.id} className="flex min-h-14 items-center gap-3 border-b py-1.5 text-sm last:border-0">
              <QueueThumbnail src={pictureOf(file)} alt="" name={file.name} assetType={file.type} />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{file.name}</span>
                <span className={failure ? 'text-red-text' : 'text-muted-foreground'}>
                  {failure?.error ??
                    (changes
                      ? wordsOf(changes)
                      : takenBack.includes(file.id)
                        ? t('organize.undone', 'Undone')
                        : progress.currentAssetId === file.id
                          ? t('organize.looking', 'Looking at it…')
                          : waits)}
                </span>
              </span>
              {changes && isChanged(changes) && (
                <IconButton
                  size="sm"
                  icon={Undo2}
                  label={t('organize.undo', 'Undo for {{name}}', { name: file.name })}
                  disabled={undo.isPending}
                  onClick={() => undo.mutate([file.id])}
                />
              )}
            </li>
          )
        })}
      </ul>
    </Dialog>
  )
}
