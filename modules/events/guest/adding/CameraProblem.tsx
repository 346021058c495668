import { CameraOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DeviceFailure } from '~/shared/recording/useDevice'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Why there is no picture, and what to do. */
export function CameraProblem({ failure, onRetry }: { failure: DeviceFailure; onRetry: () => void }) {
  const { t } = useTranslation('social')
  const texts = {
    refused: t('cameraRefused', 'Let this page use the camera, in the settings of your browser.'),
    missing: t('cameraMissing', 'This device has no camera that can be used here.'),
    busy: t('cameraBusy', 'Another program is using it. Close that first.'),
  }
  return (
    <div className="flex flex-1 items-center">
      <EmptyState
        icon={CameraOff}
        title={t('noCamera', 'The camera is off')}
        text={texts[failure]}
        actions={<Button onClick={onRetry}>{t('tryAgain', 'Try again')}</Button>}
      />
    </div>
  )
}
