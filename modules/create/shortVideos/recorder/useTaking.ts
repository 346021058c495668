import { useEffect, useRef, useState } from 'react'
import { filmId, forgetFilm, type DeviceFilm } from '~/modules/create/shortVideos/film/deviceFilms'
import { holdRecording } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { playStartTone } from '~/shared/recording/playStartTone'
import { recordStream, type FilmEnd } from '~/shared/recording/recordStream'

export type Phase = 'ready' | 'counting' | 'running' | 'paused'
export type Take = { film: Blob; why: FilmEnd }

/** H.264 first: as an MP4 it only needs another wrapping, in place of minutes of work. */
const kinds = ['video/webm;codecs=h264,opus', 'video/mp4', 'video/webm;codecs=vp9,opus', 'video/webm']
/** In bits a second. A minute stays below the size from which films have to be made smaller. */
const rates = { pictureRate: 3_500_000, soundRate: 128_000 }
/** In milliseconds: the tone is over before the film begins. */
const toneLength = 300

type Running = ReturnType<typeof recordStream> & { ended: Promise<Take | undefined> }

function startTaking(about: DeviceFilm, stream: MediaStream): Running {
  const id = filmId(about.postId, about.kind)
  const release = holdRecording(id)
  let pieces = 0
  // What an earlier take has left goes first. Without a disk the take lasts as long as its page.
  const isReady = forgetFilm(about.postId, about.kind)
    .then(() => keptRecordings.write(id, about))
    .catch((error: unknown) => console.warn('[recorder]', error))
  let end: (take: Take | undefined) => void
  const ended = new Promise<Take | undefined>((resolve) => (end = resolve))
  const recording = recordStream(stream, kinds, {
    ...rates,
    keep: async (piece) => {
      const place = pieces++
      await isReady
      return keptRecordings.addPiece(id, place, piece).catch(() => piece)
    },
    onEnd(film, why) {
      release()
      end(film && { film, why })
    },
  })
  for (const track of stream.getTracks()) track.addEventListener('ended', () => recording.end('broken'))
  return { ...recording, ended }
}

/** One take after the other, each written to the disk while it is made. */
export function useTaking(about: DeviceFilm, stream: MediaStream | undefined, onTake: (take?: Take) => void) {
  const [phase, setPhase] = useState<Phase>('ready')
  const [count, setCount] = useState(0)
  /** Rises with each take, whose text begins anew. */
  const [turn, setTurn] = useState(0)
  const running = useRef<Running>(undefined)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const clock = useRef({ sum: 0, since: 0 })

  const begin = () => {
    if (!stream) return
    const taking = startTaking(about, stream)
    running.current = taking
    clock.current = { sum: 0, since: performance.now() }
    setPhase('running')
    void taking.ended.then((take) => {
      // Another one has taken its place, or nobody waits for it.
      if (running.current !== taking) return
      running.current = undefined
      setPhase('ready')
      onTake(take)
    })
  }
  const countDown = (left: number) => {
    setCount(left)
    if (left === 0) playStartTone()
    timer.current = setTimeout(() => (left === 0 ? begin() : countDown(left - 1)), left === 0 ? toneLength : 1000)
  }
  const start = (countdown: number) => {
    if (!stream) return
    setTurn((before) => before + 1)
    setPhase('counting')
    countDown(countdown)
  }
  const drop = () => {
    clearTimeout(timer.current)
    const dropped = running.current
    running.current = undefined
    dropped?.stop()
    return dropped?.ended
  }
  useEffect(
    () => () => {
      clearTimeout(timer.current)
      running.current?.stop()
      running.current = undefined
    },
    [],
  )
  return {
    phase,
    count,
    turn,
    elapsed: () => clock.current.sum + (clock.current.since && performance.now() - clock.current.since),
    start,
    pause() {
      running.current?.pause()
      clock.current = { sum: clock.current.sum + performance.now() - clock.current.since, since: 0 }
      setPhase('paused')
    },
    resume() {
      running.current?.resume()
      clock.current.since = performance.now()
      setPhase('running')
    },
    /** Ends the countdown, or the take, which then comes by `onTake`. */
    stop() {
      clearTimeout(timer.current)
      if (running.current) running.current.stop()
      else setPhase('ready')
    },
    /** Ends the take and answers it, for whoever leaves. */
    async finish(): Promise<Take | undefined> {
      const take = await drop()
      setPhase('ready')
      return take
    },
    async again(countdown: number) {
      await drop()
      start(countdown)
    },
  }
}
export type Taking = ReturnType<typeof useTaking>
