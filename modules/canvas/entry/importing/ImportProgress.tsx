import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { IdmlProgress } from '~/modules/exchange/services/idml/idmlPages'
import { figmaImportPercent } from '~/modules/exchange/services/importing/figmaImportPercent'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { Progress } from '~/shared/ui/Progress'

export type Reading = {
  page?: { number: number; count: number }
  /** What a layout holds, and how much of it is there. */
  count?: IdmlProgress
  /** Its frames were fetched before, which was most of the work. */
  isFetched?: boolean
  /** Seen before the last one is read. */
  first?: DesignPage
}

function shareOf({ page, count, isFetched }: Reading): number | undefined {
  if (page && isFetched) {
    const progress = { currentFrame: page.number - 1, totalFrames: page.count, currentImage: 0, totalImages: 0 }
    return figmaImportPercent({ stage: 'parsing', ...progress }) / 100
  }
  if (page) return (page.number - 1) / page.count
  if (!count) return undefined
  const all = count.allStories + count.allPictures
  return all ? (count.stories + count.pictures) / all : undefined
}

/** How far a file is read, with its first page as soon as that is there. */
export function ImportProgress({ reading }: { reading: Reading }) {
  const { t } = useTranslation('projects')
  const { page, count, first } = reading
  return (
    <div className="flex items-center gap-5">
      <div
        style={first && { aspectRatio: first.width / first.height }}
        className={
          first
            ? 'max-h-48 w-32 shrink-0 overflow-hidden rounded-xs border shadow-sm'
            : 'h-40 w-32 shrink-0 animate-skeleton rounded-xs bg-muted'
        }
      >
        {first && <WholePage page={first} />}
      </div>
      <div className="grid min-w-0 flex-1 gap-3 text-sm text-muted-foreground tnum">
        <output className="grid gap-1">
          {page && <span>{t('import.page', 'Reading page {{number}} of {{count}}', page)}</span>}
          {count && (
            <>
              <span>
                {t('import.stories', '{{done}} of {{all}} texts', { done: count.stories, all: count.allStories })}
              </span>
              <span>
                {t('import.pictures', '{{done}} of {{all}} images', {
                  done: count.pictures,
                  all: count.allPictures,
                })}
              </span>
            </>
          )}
          {!page && !count && <span>{t('import.readingFile', 'Reading the file…')}</span>}
        </output>
        <Progress label={t('import.progress', 'Import')} value={shareOf(reading)} />
      </div>
    </div>
  )
}
