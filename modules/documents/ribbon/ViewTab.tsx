import { BookOpen, Expand, FileText, Focus, ScrollText, Shrink } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Checkbox } from '~/shared/ui/Checkbox'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'

function followFullScreen(tell: () => void): () => void {
  document.addEventListener('fullscreenchange', tell)
  return () => document.removeEventListener('fullscreenchange', tell)
}

/** How the document is looked at. */
export function ViewTab() {
  const { t } = useTranslation('editor')
  const { view, panel, showPanel } = useDocumentEditor()
  const now = useObservable(view)
  const change = (changes: Partial<typeof now>) => view.set({ ...now, ...changes })
  const isFullScreen = useSyncExternalStore(followFullScreen, () => document.fullscreenElement !== null)
  return (
    <>
      <RibbonGroup label={t('ribbon.section.views', 'Views')}>
        <RibbonButton
          icon={BookOpen}
          label={t('ribbon.readMode', 'Read Mode')}
          onClick={() => change({ immersion: 'reading' })}
        />
        <RibbonButton
          icon={FileText}
          label={t('ribbon.printLayout', 'Print Layout')}
          isActive={now.layoutMode === 'page'}
          onClick={() => change({ layoutMode: 'page' })}
        />
        <RibbonButton
          icon={ScrollText}
          label={t('ribbon.continuousLayout', 'Continuous')}
          isActive={now.layoutMode === 'continuous'}
          onClick={() => change({ layoutMode: 'continuous' })}
        />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.immersive', 'Immersive')}>
        <RibbonButton
          icon={Focus}
          label={t('ribbon.focus', 'Focus')}
          isActive={now.immersion === 'focus'}
          onClick={() => change({ immersion: 'focus' })}
        />
        <RibbonButton
          icon={isFullScreen ? Shrink : Expand}
          label={isFullScreen ? t('ribbon.exitFullScreen', 'Exit Full Screen') : t('ribbon.fullScreen', 'Full Screen')}
          isActive={isFullScreen}
          onClick={() => void (isFullScreen ? document.exitFullscreen() : document.documentElement.requestFullscreen())}
        />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.show', 'Show')} last>
        <div className="grid grid-flow-col grid-rows-2 gap-x-5 gap-y-2">
          <Checkbox
            label={t('ribbon.ruler', 'Ruler')}
            value={now.showRuler}
            onChange={(showRuler) => change({ showRuler })}
          />
          <Checkbox
            label={t('ribbon.gridlines', 'Gridlines')}
            value={now.showGridlines}
            onChange={(showGridlines) => change({ showGridlines })}
          />
          <Checkbox
            label={t('ribbon.navigationPane', 'Navigation Pane')}
            value={panel === 'outline'}
            onChange={(isShown) => showPanel(isShown ? 'outline' : undefined)}
          />
        </div>
      </RibbonGroup>
    </>
  )
}
