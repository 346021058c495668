import { Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { HasTips } from '~/shared/ui/Tooltip'
import { FilmRecorder } from './FilmRecorder'
import type { FilmRequest } from './recordFilm'

let isOpen = false

/** Draws the recorder beside the page, so that no change of page ends a film. */
export function drawRecorder(request: FilmRequest): Promise<void> {
  if (isOpen) {
    showToast({ kind: 'info', title: translations.t('recording:isOpen', 'A recording is already under way') })
    return Promise.resolve()
  }
  isOpen = true
  const root = createRoot(document.createElement('div'))
  return new Promise((resolve) => {
    const close = () => {
      isOpen = false
      root.unmount()
      resolve()
    }
    root.render(
      <HasTips value>
        <Suspense>
          <FilmRecorder {...request} onClose={close} />
        </Suspense>
      </HasTips>,
    )
  })
}
