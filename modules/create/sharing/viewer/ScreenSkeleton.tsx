import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { SharedDesign } from '~/shared/sharing/openShare'

/** The first screen while it is on its way: in its own proportions, with the small picture that lists show of it. */
export function ScreenSkeleton({ canvas_width: width, canvas_height: height, thumbnail_url }: SharedDesign) {
  const { t } = useTranslation('sharing')
  const ratio = width > 0 && height > 0 ? width / height : 4 / 3
  const picture = resolveMediaSrc(thumbnail_url ?? undefined)
  return (
    <div className="relative min-h-0 flex-1 p-3 md:px-16 md:[@media(height>=40rem)]:pt-8 md:[@media(height>=40rem)]:pb-23">
      <output className="absolute inset-x-0 bottom-4 text-center text-xs text-muted-foreground max-md:sr-only">
        {t('sharedDesignViewer.loadingAssets', 'Loading assets...')}
      </output>
      <div className="flex size-full items-center justify-center [container-type:size]">
        <div
          className={classes('bg-card shadow-md', !picture && 'animate-skeleton')}
          style={{ aspectRatio: ratio, width: `min(100cqw, calc(100cqh * ${ratio}))` }}
        >
          {picture && <img src={picture} alt="" className="size-full" />}
        </div>
      </div>
    </div>
  )
}
