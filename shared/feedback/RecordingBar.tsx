import { Square } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Button } from '~/shared/ui/Button'

/** Floats over the page while the screen is filmed; the form waits below. */
export function RecordingBar({ onStop }: { onStop: () => void }) {
  const { t } = useTranslation('feedback')
  return (
    <div className="pointer-events-none fixed inset-x-0 bottom-20 z-toast flex justify-center px-4">
      <div className="on-ink pointer-events-auto flex animate-pop items-center gap-3 rounded-lg py-1.5 ps-4 pe-1.5 text-sm shadow-lg">
        <span className="size-2 animate-skeleton rounded-full bg-red" />
        <output>{t('recording', 'The screen is being recorded')}</output>
        <Button variant="primary" icon={Square} onClick={onStop}>
          {t('stopRecording', 'Stop')}
        </Button>
      </div>
    </div>
  )
}
