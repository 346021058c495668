import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useMayAskAi } from '~/modules/canvas/assistant/useMayAskAi'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { CompanyTexts } from '~/shared/drawing/panels/CompanyTexts'
import { openPanel } from '~/shared/editor/frame/editorPanel'
import { Button } from '~/shared/ui/Button'
import { Tabs } from '~/shared/ui/Tabs'
import { PanelSectionBoundary } from './PanelSectionBoundary'
import { Blocks } from './texts/Blocks'
import { OwnTexts } from './texts/OwnTexts'
import { TextKinds } from './texts/TextKinds'

/** New texts, whole blocks of them, and those that a person keeps. */
export function TextPanel() {
  const { t } = useTranslation('editor')
  const { isGuest } = useCanvasEditor()
  const mayAskAi = useMayAskAi()
  const [part, setPart] = useState<'text' | 'blocks' | 'mine'>('text')
  return (
    <DesignAdapter>
      <div className="shrink-0 px-4 pb-3">
        <Tabs
          variant="segmented"
          label={t('panels.text', 'Text')}
          value={part}
          onChange={setPart}
          tabs={[
            { value: 'text', label: t('panels.text', 'Text') },
            { value: 'blocks', label: t('texts.blocks', 'Blocks') },
            { value: 'mine', label: t('texts.mine', 'Mine') },
          ]}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {part === 'text' && (
          <>
            <TextKinds />
            {mayAskAi && (
              <div className="pt-3">
                <Button size="sm" variant="ghost" icon={Sparkles} onClick={() => openPanel('ai')}>
                  {t('texts.askAi', 'Have AI write it')}
                </Button>
              </div>
            )}
            {!isGuest && (
              <PanelSectionBoundary section={t('brand.company', 'Company')}>
                <CompanyTexts />
              </PanelSectionBoundary>
            )}
          </>
        )}
        {part === 'blocks' && <Blocks />}
        {part === 'mine' && <OwnTexts />}
      </div>
    </DesignAdapter>
  )
}
