import { FolderOpen } from 'lucide-react'
import { useEffect, useRef, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalBlock } from '~/packages/core/portals/portal'
import { jsonText } from '~/packages/db/jsonObject'
import { PortalView } from '~/modules/brand/portals/page/PortalView'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useWidth } from '~/shared/ui/useWidth'
import { blockKindOf } from './blockKinds'
import { usePortalEditor } from './portalEditor'
import { useShownBlocks } from './useShownBlocks'

const widths = { desktop: 1440, phone: 390 }
/** Less than this of a part is as good as nothing. */
const edge = 100
export type StageDevice = keyof typeof widths

type Props = { device: StageDevice; canChange: boolean; onChooseFiles: (block: PortalBlock) => void }

/** The true page of the portal, as large as there is room. A click on a part of it chooses that part. */
export function PortalStage({ device, canChange, onChooseFiles }: Props) {
  const { t } = useTranslation('portals')
  const { id, content, selected } = usePortalEditor()
  const portal = useObservable(content)
  const chosen = useObservable(selected)
  const { workspace, kit, shown, isReady, error, refetch } = useShownBlocks()
  const room = useRef<HTMLDivElement>(null)
  const width = useWidth(room)
  useEffect(() => {
    const place = chosen && room.current?.querySelector(`[data-block="${chosen}"]`)
    if (!place) return
    // Whoever clicks on the page stays where they are.
    const { top, bottom } = place.getBoundingClientRect()
    if (bottom < edge || top > innerHeight - edge) place.scrollIntoView({ block: 'start', behavior: 'smooth' })
  }, [chosen])

  const frame = (block: PortalBlock, drawn: ReactNode, isEmpty: boolean) => {
    const kind = blockKindOf(block.block_type)
    if (!canChange) return <div inert>{drawn}</div>
    const name = jsonText(block.content.heading) || (kind ? t(kind.label.key, kind.label.english) : block.block_type)
    return (
      <div data-block={block.id} className="relative">
        <div inert>{drawn}</div>
        <button
          type="button"
          aria-label={t('builder.edit', 'Edit {{name}}', { name })}
          aria-pressed={block.id === chosen}
          onClick={() => selected.set(block.id)}
          className={classes(
            'absolute inset-1 rounded-lg',
            block.id === chosen ? 'outline-3 outline-primary' : 'hover:outline-2 hover:outline-primary/50',
          )}
        />
        {isEmpty && (
          <div className="pointer-events-none relative mx-auto max-w-360 px-5 pb-10 @7xl:px-24">
            <button
              type="button"
              disabled={!kind?.sources}
              onClick={() => {
                selected.set(block.id)
                onChooseFiles(block)
              }}
              className="pointer-events-auto flex h-40 w-full items-center justify-center gap-3 rounded-lg border-2 border-dashed text-lg text-muted-foreground enabled:hover:bg-hover"
            >
              {kind?.sources ? (
                <>
                  <FolderOpen size={24} aria-hidden />
                  {t('picker.title', 'Choose content')}
                </>
              ) : (
                t('builder.emptyBlock', 'Nothing here yet')
              )}
            </button>
          </div>
        )}
      </div>
    )
  }
  const wanted = widths[device]
  const scale = Math.min(1, width / wanted)
  return (
    <div ref={room} className="mx-auto w-full max-w-360">
      {error && !isReady && (
        <ErrorState title={t('builder.notShown', 'The content could not be loaded')} onRetry={() => void refetch()} />
      )}
      {!isReady && !error && <div aria-hidden className="h-[80dvh] animate-skeleton rounded-xl bg-card shadow-md" />}
      {width > 0 && isReady && (
        <div
          style={{ width: wanted, zoom: scale }}
          className="mx-auto min-h-[80dvh] overflow-hidden rounded-xl bg-card shadow-md"
        >
          <PortalView
            page={{
              portal: { ...portal, id },
              workspace,
              kit,
              zones: portal.zones,
              shown,
            }}
            frame={frame}
          />
        </div>
      )}
    </div>
  )
}
