import { PenTool, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { selectSubject } from '~/modules/photos/selections/selectSubject'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { ColorPanel } from '~/shared/ui/ColorPanel'
import { MobileMoreTabs, type MobileTab } from './MobileMoreTabs'
import { MockupPanel } from './MockupPanel'

function FrontColor() {
  const { colors, photo } = usePhotoEditor()
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const { front } = useObservable(colors)
  return (
    <ColorPanel value={front} swatches={swatches} onChange={(next) => colors.set({ ...colors.get(), front: next })} />
  )
}

export function PhoneMore() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const [tab, setTab] = useState<MobileTab>('color')
  return (
    <>
      <MobileMoreTabs tab={tab} onChange={setTab} />
      {tab === 'mockup' ? (
        <MockupPanel />
      ) : (
        <div className="min-h-0 flex-1 overflow-y-auto p-4">
          {tab === 'color' && <FrontColor />}
          {tab === 'ai' && (
            <Button variant="secondary" icon={Sparkles} loading={false} onClick={() => selectSubject(editor)}>
              {t('tool.subject', 'Select subject')}
            </Button>
          )}
          {tab === 'pen' && (
            <div className="grid justify-items-start gap-3">
              <p className="text-sm text-muted-foreground">
                {t('pen.hint', 'Click to set corners, drag to draw curves')}
              </p>
              <Button variant="secondary" icon={PenTool} onClick={() => editor.tool.set('pen')}>
                {t('step.pen', 'Draw path')}
              </Button>
            </div>
          )}
        </div>
      )}
    </>
  )
}
