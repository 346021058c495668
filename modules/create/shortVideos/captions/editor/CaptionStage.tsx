import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from 'react'
import { loadCaptionFont } from '~/modules/create/shortVideos/captions/burning/captionFont'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'
import { cuesOf, momentOf } from '~/modules/create/shortVideos/captions/cues'
import { drawCaption } from '~/modules/create/shortVideos/captions/drawCaption'
import { drawPicture, drawSparks } from '~/modules/create/shortVideos/captions/drawFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFileSource } from '~/shared/feedback/useFileSource'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import type { CaptionPlayer } from './captionPlayer'

type Props = {
  film: Blob
  data: CaptionData
  player: CaptionPlayer
  /** Above the picture, in its size. */
  children?: ReactNode
}

/** In pixels: more of them nobody sees here. */
const widest = 720

/** The film as its file will show it: both are drawn by the same hand. */
export function CaptionStage({ film, data, player, children }: Props) {
  const { t } = useTranslation('glinto')
  const canvas = useRef<HTMLCanvasElement>(null)
  const [ratio, setRatio] = useState(9 / 16)
  const source = useFileSource(film)
  const play = useCallback(
    (video: HTMLVideoElement | null) => {
      const ends = [source(video), player.attach(video)]
      return () => {
        for (const end of ends) end?.()
      }
    },
    [source, player],
  )
  const cues = useMemo(() => cuesOf(data), [data])
  const draw = useEffectEvent(() => {
    const [paper, video] = [canvas.current, player.video()]
    const context = paper?.getContext('2d')
    if (!paper || !context || !video?.videoWidth || video.readyState < HTMLMediaElement.HAVE_CURRENT_DATA) return
    const scale = Math.min(1, widest / video.videoWidth)
    const [width, height] = [Math.round(video.videoWidth * scale), Math.round(video.videoHeight * scale)]
    if (paper.width !== width || paper.height !== height) Object.assign(paper, { width, height })
    const time = player.time.get()
    drawPicture(context, paper, () => context.drawImage(video, 0, 0, width, height), data, time)
    const moment = momentOf(cues, time, data.captionOffset)
    if (moment) drawSparks(context, data.style.effect, drawCaption(context, paper, moment, data.style), time)
  })
  useEffect(() => player.frames.subscribe(() => draw()), [player])
  useEffect(() => draw(), [data])
  const { style, wordOverrides } = data
  const signs = wordOverrides.map(({ emoji }) => emoji ?? '').join('')
  useEffect(() => {
    let isHere = true
    void loadCaptionFont(style, signs).then(() => isHere && draw())
    return () => void (isHere = false)
  }, [style, signs])
  return (
    <div
      style={{ aspectRatio: ratio }}
      className={`relative m-auto max-h-full max-w-full overflow-hidden bg-black shadow-lg ${ratio < 1 ? 'h-full' : 'w-full'}`}
    >
      {/* Its captions are drawn above it. */}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
      <video
        ref={play}
        playsInline
        preload="auto"
        aria-label={t('preview.film', 'Video of this post')}
        onLoadedMetadata={({ currentTarget: video }) => {
          fixWebmDuration(video)
          if (video.videoWidth) setRatio(video.videoWidth / video.videoHeight)
        }}
        className="absolute inset-0 size-full opacity-0"
      />
      <canvas ref={canvas} aria-hidden onClick={player.toggle} className="absolute inset-0 size-full" />
      {children}
    </div>
  )
}
