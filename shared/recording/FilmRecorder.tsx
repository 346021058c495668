import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FilmReview, type Film } from './FilmReview'
import { FilmSetup } from './FilmSetup'
import type { FilmRequest } from './recordFilm'
import { RecordingBar } from './RecordingBar'
import type { Filming } from './filming'
import { useFilmGuard } from './useFilmGuard'

/** Films the screen, shows the result, and hands it over. */
export function FilmRecorder({ onClose, ...request }: FilmRequest & { onClose: () => void }) {
  const { t } = useTranslation('recording')
  const [filming, setFilming] = useState<Filming>()
  const [film, setFilm] = useState<Film>()
  const [isKept, setKept] = useState(false)
  useFilmGuard((filming !== undefined || film !== undefined) && !isKept)

  if (film)
    return <FilmReview {...request} film={film} isKept={isKept} onKept={() => setKept(true)} onClose={onClose} />
  return (
    <>
      {/* It holds the camera and the microphone until there is a film. */}
      <FilmSetup
        {...request}
        isOpen={!filming}
        onStart={setFilming}
        onEnd={(content, why) => {
          setFilming(undefined)
          if (!content) return
          const time = new Date().toLocaleString('sv').slice(0, 16).replace(':', '.')
          const ending = content.type === 'video/mp4' ? 'mp4' : 'webm'
          const name = `${t('name', 'Screen recording')} ${time}.${ending}`
          const file = new File([content], name, { type: content.type })
          setFilm({ file, src: URL.createObjectURL(file), why })
        }}
        onClose={onClose}
      />
      {filming && <RecordingBar {...filming} />}
    </>
  )
}
