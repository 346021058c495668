import { useCallback, type ReactNode } from 'react'
import { TakeButtons } from './TakeButtons'
import { Teleprompter } from './Teleprompter'
import type { RecorderSettings } from './useRecorderSettings'
import type { Taking } from './useTaking'

type Props = {
  stream: MediaStream | undefined
  text: string
  settings: RecorderSettings
  taking: Taking
  onToggle: () => void
  /** In the place of the picture until there is one. */
  question: ReactNode
}

/** The picture as it will be in the film, with the words in its upper third, close to the lens. */
export function CameraStage({ stream, text, settings, taking, onToggle, question }: Props) {
  const { phase, count, turn } = taking
  return (
    <div className="absolute inset-0 flex flex-col items-center md:pt-4">
      <div className="relative overflow-hidden bg-black max-md:size-full md:aspect-9/16 md:h-[calc(100dvh-9rem)] md:rounded-lg">
        {stream ? (
          <>
            <CameraPicture stream={stream} />
            <div className="absolute inset-x-0 top-0 h-[42%] bg-linear-to-b from-black/80 from-62% to-transparent" />
            <Teleprompter key={turn} text={text} isRunning={phase === 'running'} {...settings} />
            {phase === 'counting' && count > 0 && (
              <output className="heading absolute inset-0 flex items-center justify-center text-[96px] text-white">
                {count}
              </output>
            )}
          </>
        ) : (
          question
        )}
      </div>
      {stream && (
        <div className="max-md:absolute max-md:inset-x-0 max-md:bottom-0 max-md:bg-linear-to-t max-md:from-black/70 max-md:to-transparent max-md:pt-16 max-md:pb-9 md:mt-5">
          <TakeButtons taking={taking} onToggle={onToggle} onAgain={() => void taking.again(settings.countdown)} />
        </div>
      )}
    </div>
  )
}

/** As in a mirror, which people know themselves from. The film is not turned. */
function CameraPicture({ stream }: { stream: MediaStream }) {
  const show = useCallback(
    (video: HTMLVideoElement | null) => {
      if (video) video.srcObject = stream
    },
    [stream],
  )
  const isMirror = stream.getVideoTracks()[0]?.getSettings().facingMode !== 'environment'
  return (
    <video
      ref={show}
      autoPlay
      muted
      playsInline
      className="absolute inset-0 size-full object-cover"
      style={isMirror ? { transform: 'scaleX(-1)' } : undefined}
    />
  )
}
