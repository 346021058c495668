/*
 * Draws a floating card from one upload summary: a header with the overall state, the files
 * underway, the duplicates that wait for an answer, and the files that did not get through. The
 * card keeps no upload state of its own; it holds only the "for all" checkbox. Its buttons call
 * the shared `uploads` store, and `RunningUploads`, which subscribes to that store, hands the
 * outcome back as a new `summary`.
 */
import { CircleAlert, CircleCheck, CloudOff, RotateCw, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DuplicateChoice, UploadItem, UploadSummary } from '~/modules/files/services/upload/uploadQueue'
import { FileGlyph } from '~/modules/files/services/FileGlyph'
import { uploads } from '~/modules/files/services/upload/uploads'
import { useState } from 'react'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'

/**
 * Bounds the rows drawn, not the problems handled: with 120 of them the first 50 are listed, while
 * "Try all again" calls `retry` without ids and so is not tied to the visible rows.
 */
const shownProblems = 50

/** How far the uploads are, what is here already, and what did not work. */
export function UploadCard({ summary }: { summary: UploadSummary }) {
  const { t } = useTranslation('files')
  const { total, finished, stored, isRunning, isOffline, duplicates, current, problems } = summary
  // While running, the title counts `finished` against `total`, as in "3 of 10". Afterwards it
  // counts `stored` instead, and falls back to the plain name when nothing was stored, so it does
  // not announce zero files.
  const title = isRunning
    ? t('uploads.progress', '{{finished}} of {{total}}', { finished, total })
    : stored === 0
      ? t('uploadsName', 'Uploads')
      : t('uploads.done', {
          defaultValue_one: '{{count}} file uploaded',
          defaultValue_other: '{{count}} files uploaded',
          count: stored,
        })
  // Being offline wins over problems for the shape, but the colour below looks at problems alone:
  // offline with one problem gives a red cloud.
  const Icon = isOffline ? CloudOff : problems.length > 0 ? CircleAlert : CircleCheck
  // `finished / total` needs a total above zero, which `RunningUploads` checks before it draws the
  // card. The header offers Cancel while running and Close afterwards, but no Close as long as
  // duplicates are unanswered. `retry` is wrapped in an arrow function because it takes a list of
  // ids and would otherwise receive the click event.
  return (
    <section
      aria-label={t('uploadsName', 'Uploads')}
      className="fixed start-[calc(1rem+var(--shell-sidebar-w,0px))] bottom-[calc(1rem+var(--shell-tabbar-h,0px))] z-dock w-80 max-w-[calc(100vw-2rem)] animate-pop rounded-lg bg-popover text-sm text-popover-foreground shadow-md"
    >
      <header className="flex h-11 items-center gap-2.5 ps-4 pe-2">
        {isRunning && !isOffline ? (
          <Progress variant="ring" label={t('uploadsName', 'Uploads')} value={finished / total} />
        ) : (
          <Icon size={16} className={problems.length > 0 ? 'text-red-text' : 'text-muted-foreground'} aria-hidden />
        )}
        <output className="tnum min-w-0 flex-1 truncate font-medium">{title}</output>
        {isRunning ? (
          <Button variant="ghost" size="sm" loading={false} onClick={uploads.cancel}>
            {t('common:cancel', 'Cancel')}
          </Button>
        ) : (
          duplicates.length === 0 && (
            <IconButton icon={X} size="sm" label={t('common:close', 'Close')} onClick={uploads.clear} />
          )
        )}
      </header>
      {isOffline && isRunning && (
        <p className="px-4 pb-3 text-xs text-muted-foreground">
          {t('uploads.offline', 'You are offline. The uploads go on once you are back.')}
        </p>
      )}
      {isRunning && !isOffline && (
        <ul className="max-h-40 overflow-y-auto border-t py-1">
          {current.map((item) => (
            <Underway key={item.id} item={item} />
          ))}
        </ul>
      )}
      <Duplicates duplicates={duplicates} />
      {problems.length > 0 && (
        <div className="border-t pb-2">
          <ul className="max-h-52 overflow-y-auto pt-1">
            {problems.slice(0, shownProblems).map((item) => (
              <Problem key={item.id} item={item} />
            ))}
          </ul>
          {problems.length > 1 && (
            <div className="px-4 pt-2 pb-1">
              <Button size="sm" icon={RotateCw} onClick={() => uploads.retry()}>
                {t('uploads.retryAll', 'Try all again')}
              </Button>
            </div>
          )}
        </div>
      )}
    </section>
  )
}

/** One file on its way. */
function Underway({ item: { file, progress = 0 } }: { item: UploadItem }) {
  const { name, type } = file
  // `FileGlyph` takes the shape of a stored file, so a local one is dressed up as such:
  // "image/png" becomes type "image" with the full MIME type in the metadata. A file whose type
  // the browser does not know has an empty string in both.
  const shown = { name, type: type.split('/')[0] ?? '', metadata: { mimeType: type }, web_edit_url: null }
  // Item progress runs from 0 to 100 and the bar takes a fraction, so 45 is passed as 0.45. An
  // item without progress counts as 0.
  return (
    <li className="grid grid-cols-[16px_1fr_72px] items-center gap-2.5 px-4 py-1 text-xs">
      <FileGlyph file={shown} size={16} />
      <span className="truncate">{file.name}</span>
      <Progress label={file.name} value={progress / 100} />
    </li>
  )
}

/** What is here already: the answer is for all of them, or for the one that is named. */
function Duplicates({ duplicates }: { duplicates: UploadItem[] }) {
  const { t } = useTranslation('files')
  // `UploadCard` renders this component even for an empty list, so the choice outlasts single
  // answers and returns to true only when the card itself is mounted anew.
  const [isForAll, setForAll] = useState(true)
  const [first] = duplicates
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (!first) return null
  const count = duplicates.length
  // No id means the answer goes for all. With one duplicate the checkbox is hidden, so its state
  // is ignored; with three and the box unticked, only the id of the first is sent.
  const choose = (choice: DuplicateChoice) => uploads.choose(choice, isForAll || count === 1 ? undefined : first.id)
  // Here may be another folder: whoever skips them has to know which.
  const named = isForAll ? duplicates.slice(0, 3) : [first]
  // The sentence gives the full count, while at most three files are named: seven duplicates read
  // as 7 with three names below.
  return (
    <div className="border-t px-4 py-3">
      <p className="mb-2.5">
        {t('uploads.duplicates', {
          defaultValue_one: '{{count}} file is already here',
          defaultValue_other: '{{count}} files are already here',
          count,
        })}
        {named.map((item) => (
          <span key={item.id} className="block text-xs wrap-anywhere text-muted-foreground">
            <WhereItLies {...item} />
          </span>
        ))}
      </p>
      <div className="flex flex-wrap gap-2">
        <Button size="sm" variant="primary" onClick={() => choose('skip')}>
          {t('uploads.skip', 'Skip')}
        </Button>
        <Button size="sm" onClick={() => choose('keep')}>
          {t('uploads.keep', 'Keep both')}
        </Button>
        <Button size="sm" onClick={() => choose('replace')}>
          {t('uploads.replace', 'Replace')}
        </Button>
      </div>
      {count > 1 && (
        <div className="mt-2.5">
          <Checkbox label={t('uploads.forAll', 'For all of them')} value={isForAll} onChange={setForAll} />
        </div>
      )}
    </div>
  )
}

function WhereItLies({ file: { name: file }, duplicate }: UploadItem) {
  const { t } = useTranslation('files')
  // Without a known duplicate name the file's own name stands in. "a.pdf" stored as "b.pdf" in
  // "Contracts" names all three; a missing or empty folder selects the shorter sentence.
  const { assetName: name = file, folderName: folder } = duplicate ?? {}
  return folder
    ? t('uploads.asInFolder', '{{file}}, as “{{name}}” in {{folder}}', { file, name, folder })
    : t('uploads.as', '{{file}}, as “{{name}}”', { file, name })
}

function Problem({ item }: { item: UploadItem }) {
  const { t } = useTranslation('files')
  // The order matters: a cancelled file says so even if it is empty, and an empty one gets its own
  // reason before the general error. A size of 0 counts as empty only when the item has no `open`.
  const reason =
    item.status === 'cancelled'
      ? t('uploads.cancelled', 'Cancelled')
      : item.file.size === 0 && !item.open
        ? t('uploads.empty', 'The file is empty')
        : item.error
  // Retries this item alone. The hidden name tells screen readers which file the button belongs
  // to, since the visible text is the same in each row.
  return (
    <li className="flex items-center gap-2 py-1 ps-4 pe-2">
      <span className="min-w-0 flex-1">
        <span className="block truncate">{item.file.name}</span>
        <span className="block truncate text-xs text-muted-foreground">{reason}</span>
      </span>
      <Button size="xs" icon={RotateCw} onClick={() => uploads.retry([item.id])}>
        {t('common:tryAgain', 'Try again')}
        <span className="sr-only">{item.file.name}</span>
      </Button>
    </li>
  )
}
