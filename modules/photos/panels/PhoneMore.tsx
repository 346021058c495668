import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { selectSubject } from '~/modules/photos/selections/selectSubject'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { ColorPanel } from '~/shared/ui/ColorPanel'
import { MobileMoreTabs, type MobileTab } from './MobileMoreTabs'

export function PhoneMore() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { colors, photo } = editor
  const { data: swatches } = useBrandSwatches(photo.workspaceId)
  const { front } = useObservable(colors)
  const [tab, setTab] = useState<MobileTab>('color')
  return (
    <>
      <MobileMoreTabs tab={tab} onChange={setTab} />
      <div className="min-h-0 flex-1 overflow-y-auto p-4">
        {tab === 'color' ? (
          <ColorPanel
            value={front}
            swatches={swatches}
            onChange={(next) => colors.set({ ...colors.get(), front: next })}
          />
        ) : (
          <Button variant="secondary" icon={Sparkles} onClick={() => void selectSubject(editor)}>
            {t('tool.subject', 'Select subject')}
          </Button>
        )}
      </div>
    </>
  )
}
