import { Play } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updatePage } from '~/modules/canvas/commands/pages'
import type { PagePatch } from '~/modules/canvas/document/canvasAction'
import { useCanvasEditor, useCurrentPage, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { MotionSection } from '~/modules/canvas/editor/inspector/MotionSection'
import { MovementChoice } from '~/modules/canvas/editor/inspector/MovementChoice'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { knownKind, takesDirection } from '~/shared/drawing/motion/animationState'
import { pageTimes } from '~/shared/drawing/motion/pageMotion'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { Switch } from '~/shared/ui/Switch'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { PanelSectionBoundary } from './PanelSectionBoundary'

/** How long the page plays: coming in, standing, going out. */
function PageAnimationSummary({ page }: { page: DesignPage }) {
  const { t } = useTranslation('editor')
  const { formatNumber } = useLocaleFormat()
  const { entrance, stand, total } = pageTimes(page)
  const seconds = (time: number) => formatNumber(time / 1000, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  return (
    <div>
      <p className="flex items-baseline justify-between gap-2">
        <span className="text-sm">{t('canvas.animations.totalPageDuration', 'Total page duration')}</span>
        <span className="heading tnum text-xl">{`${seconds(total)}s`}</span>
      </p>
      <p className="tnum pt-0.5 text-xs text-muted-foreground">
        {t(
          'canvas.animations.durationBreakdown',
          '{{inSeconds}} s in, {{displaySeconds}} s shown, {{outSeconds}} s out',
          { inSeconds: seconds(entrance), displaySeconds: seconds(stand), outSeconds: seconds(entrance) },
        )}
      </p>
    </div>
  )
}

function PageMotion({ page }: { page: DesignPage }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions, handlePlayAnimationPreview } = useCanvasEditor()
  const disabled = !designPermissions.canAnimate
  const change = (next: PagePatch) => design.run(updatePage(page.id, next))
  const kind = knownKind(page.defaultAnimation?.type ?? '') ?? 'none'
  return (
    <section className="grid gap-3 border-b px-4 pb-4">
      <div className="flex items-center gap-1">
        <h3 className="min-w-0 flex-1 truncate text-sm font-semibold">{t('page.title', 'Page')}</h3>
        <IconButton
          size="sm"
          icon={Play}
          label={t('motion.playPage', 'Play the page')}
          onClick={() => handlePlayAnimationPreview()}
        />
      </div>
      <PageAnimationSummary page={page} />
      <NumberField
        inset
        label={t('motion.stand', 'Stays for')}
        unit=" s"
        min={0.5}
        max={600}
        decimals={1}
        disabled={disabled}
        value={pageTimes(page).stand / 1000}
        onChange={(value) => value && design.runLive(updatePage(page.id, { pageDuration: { duration: value * 1000 } }))}
        onCommit={design.settle}
      />
      <Switch
        label={t('motion.together', 'Everything comes in together')}
        value={page.animateTogether !== false}
        disabled={disabled}
        onChange={(isOn) => change({ animateTogether: isOn ? undefined : false })}
      />
      <MovementChoice
        label={t('motion.default', 'Movement of everything that has none of its own')}
        value={kind}
        disabled={disabled}
        onChange={(type) => {
          const direction = takesDirection(type) ? ('left' as const) : undefined
          if (type !== kind) change({ defaultAnimation: type === 'none' ? undefined : { type, direction } })
          requestAnimationFrame(() => handlePlayAnimationPreview())
        }}
      />
    </section>
  )
}

/** How the page plays, and how the chosen elements come in. */
export function AnimatePanel() {
  const { t } = useTranslation('editor')
  const page = useCurrentPage()
  const elements = useSelectedElements()
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      {page && (
        <PanelSectionBoundary section={t('page.title', 'Page')}>
          <PageMotion page={page} />
        </PanelSectionBoundary>
      )}
      {elements.length > 0 ? (
        <PanelSectionBoundary section={t('motion.title', 'Entrance')}>
          <MotionSection elements={elements} />
        </PanelSectionBoundary>
      ) : (
        <p className="p-4 text-sm text-muted-foreground">
          {t('motion.chooseFirst', 'Select something on the page to give it a movement of its own')}
        </p>
      )}
    </div>
  )
}
