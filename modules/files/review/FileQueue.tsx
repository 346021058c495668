/*
 * Leads through a list of files one at a time, with a large picture, a strip of thumbnails and
 * whatever fields the caller draws. Files are never removed from the query's data. Instead the
 * queue records what each one said when it was left and hides it for as long as that holds. The
 * section is keyed by file id, so the caller's form starts afresh with each file. When nothing is
 * left, the end screen either offers the skipped files again or says that all is done.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { CircleCheckBig, Maximize2, SkipForward } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { isSame } from '~/shared/records/valuesBefore'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { fileAddress, storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { QueueThumbnail } from './QueueThumbnail'

type Props = {
  query: UseQueryResult<LibraryFile[]>
  /** Said once all of it is done. */
  done: { title: string; text: string }
  /** What there is to say or decide about the open file. `next` leads on from one with what it now says, `skip` from one that stays as it is. */
  children: (file: LibraryFile, next: (saved: Partial<LibraryFile>) => void, skip: () => void) => ReactNode
}

/** A file with what it said when it was left. */
type Passed = Partial<LibraryFile>

/**
 * Compares only the recorded fields, and the id among them keeps one file's record from hiding
 * another. With { id: 'kiln', title: 'Kiln' } recorded, new tags leave the file hidden, but a
 * title set back to null shows it again.
 */
const isUnchanged = (file: LibraryFile, passed: Passed) =>
  Object.entries(passed).every(([name, value]) => isSame(value, file[name as keyof LibraryFile]))

/** Files one after the other, each large at the start with its fields beside it. */
export function FileQueue({ query, done, children }: Props) {
  const { t } = useTranslation('tidy')
  const navigate = useNavigate()
  /** What was decided or passed over since the page was opened. A file that changes after that, as by "Undo", is back. */
  const [passed, setPassed] = useState<Passed[]>([])
  // Holds the very same objects as `passed`, which lets "Show again" find them there by identity.
  const [skipped, setSkipped] = useState<Passed[]>([])
  const [chosen, setChosen] = useState<string>()
  // Worked out anew on each render, so new data from the query can hide or return a file with no
  // further step. A saved file leaves the list once the data carries its saved values.
  const files = (query.data ?? []).filter((one) => !passed.some((before) => isUnchanged(one, before)))
  // Falls back to the first file when nothing was chosen yet or the chosen one is no longer in the
  // list. It is undefined only when the list is empty.
  const file = files.find(({ id }) => id === chosen) ?? files[0]
  // Covers the same 40 files that the strip shows. Files without a thumbnail key add nothing to
  // the list.
  const keys = files.slice(0, 40).flatMap((one) => storedFile(one).thumbKey ?? [])
  const large = file && storedFile(file)
  const pictures = useThumbnails(keys)
  // Only the open file needs its large preview, so it is asked for apart from the thumbnails.
  const previews = useThumbnails(large?.previewKey ? [large.previewKey] : [])
  const small = large?.thumbKey ? pictures[large.thumbKey] : file?.thumbnail_url
  // The preview wins once it is there, and until then the small picture fills the stage. With
  // neither, the file's glyph is drawn.
  const picture = previews[large?.previewKey ?? ''] ?? small
  const leave = (done: LibraryFile, as: Passed) => {
    // Taken from the list as it was before the file left. In a, b, c, leaving b opens c, and
    // leaving c goes round to a.
    const at = files.indexOf(done)
    setPassed([...passed, as])
    setChosen((files[at + 1] ?? files[0])?.id)
  }
  return (
    <QueryView query={query} errorTitle={t('queueFailed', 'These files could not be loaded')}>
      {() =>
        file ? (
          <div className="flex min-h-0 flex-1 flex-col max-lg:overflow-y-auto lg:flex-row">
            <div className="flex min-w-0 shrink-0 flex-col lg:min-h-0 lg:flex-1">
              <div className="relative isolate flex h-64 items-center justify-center bg-stage p-4 md:p-8 lg:h-auto lg:min-h-0 lg:flex-1">
                {picture ? (
                  <img src={picture} alt={file.name} className="max-h-full max-w-full rounded-xs object-contain" />
                ) : (
                  <FileGlyph file={file} size={72} />
                )}
                <span className="absolute end-3 top-3">
                  <IconButton
                    icon={Maximize2}
                    variant="secondary"
                    label={t('openFile', 'Open {{name}}', { name: file.name })}
                    onClick={() => void navigate(fileAddress(file.id))}
                  />
                </span>
              </div>
              <ul
                aria-label={t('queue', 'Waiting files')}
                className="flex shrink-0 gap-1.5 overflow-x-auto border-t p-2"
              >
                {files.slice(0, 40).map((one) => (
                  <li key={one.id}>
                    <button
                      type="button"
                      aria-label={one.name}
                      aria-current={one === file}
                      onClick={() => setChosen(one.id)}
                      className={classes(
                        'block rounded-md outline-offset-1',
                        one === file && 'outline-2 outline-primary',
                      )}
                    >
                      <QueueThumbnail
                        src={pictures[storedFile(one).thumbKey ?? ''] ?? one.thumbnail_url ?? undefined}
                        alt=""
                        name={one.name}
                        assetType={one.type}
                      />
                    </button>
                  </li>
                ))}
              </ul>
            </div>
            <section
              key={file.id}
              aria-label={file.name}
              className="shrink-0 overflow-y-auto border-t bg-background p-4 md:p-6 lg:w-panel lg:border-s lg:border-t-0"
            >
              {children(
                file,
                (saved) => leave(file, { id: file.id, ...saved }),
                () => {
                  // A skipped file is recorded by updated_at rather than by its values, so any
                  // later change that moves this time brings it back. A saved file is held only to
                  // the fields that were saved.
                  const as = { id: file.id, updated_at: file.updated_at }
                  leave(file, as)
                  // Has to be the same object that went to leave(). An equal copy would not be
                  // found when the skipped files are shown again.
                  setSkipped([...skipped, as])
                },
              )}
            </section>
          </div>
        ) : skipped.length > 0 ? (
          <EmptyState
            icon={SkipForward}
            title={t('skipped', {
              defaultValue_one: 'You skipped {{count}} file',
              defaultValue_other: 'You skipped {{count}} files',
              count: skipped.length,
            })}
            actions={
              <Button
                onClick={() => {
                  // Lifts only the records made by skipping, so files that were saved stay out of
                  // the queue.
                  setPassed(passed.filter((one) => !skipped.includes(one)))
                  setSkipped([])
                }}
              >
                {t('showSkipped', 'Show again')}
              </Button>
            }
          />
        ) : (
          <EmptyState icon={CircleCheckBig} title={done.title} text={done.text} />
        )
      }
    </QueryView>
  )
}
