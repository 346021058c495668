import { useQueryClient } from '@tanstack/react-query'
import { Circle, MonitorUp, Square, Upload } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { ViewersOnly } from '~/modules/events/services/ViewersOnly'
import { keepFilm } from '~/modules/recordings/services/keepFilm'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFile } from '~/shared/files/chooseFile'
import { clockText } from '~/shared/recording/clockText'
import { canRecordFilm, recordFilm } from '~/shared/recording/recordFilm'
import { type Filming, recordStream } from '~/shared/recording/recordStream'
import { holdRecording, isLost } from '~/shared/recording/holdRecording'
import { keptRecordings } from '~/shared/recording/keptRecordings'
import { useDevice } from '~/shared/recording/useDevice'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'

/** Some phones make only the last one. */
const kinds = ['video/webm;codecs=vp9,opus', 'video/webm', 'video/mp4']
const camera: MediaStreamConstraints = { video: { width: { ideal: 1280 }, height: { ideal: 720 } }, audio: true }
/** As much as the storage takes of one file, in bytes. */
const largest = 1990 * 1024 ** 2

type Film = { id: string; file: File; address: string }
/** `filmOf` is the person: browsers are shared. */
type Kept = { filmOf: string; name: string }

const nameOf = (title: string, type: string) => `${title}.${type === 'video/mp4' ? 'mp4' : 'webm'}`

/** Puts a film into the library, and leads to its page. */
function useKeeping() {
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const [part, setPart] = useState<number>()
  const keep = async (id: string, film: File) => {
    setPart(0)
    try {
      await keepFilm({ id, workspaceId, userId }, film, (percent) => setPart(percent / 100))
      await keptRecordings.forget(id).catch(() => undefined)
      await queryClient.invalidateQueries({ queryKey: ['social-recordings'] })
      void navigate(`/create/social/r/${id}`)
    } finally {
      setPart(undefined)
    }
  }
  return { keep, part }
}

export function RecordScreen() {
  const { t } = useTranslation('social')
  const { canAccess } = useModuleAccess()
  if (canAccess('create', 'contribute')) return <Recorder />
  return <ViewersOnly title={t('newRecording', 'New Recording')} backTo="/create/social/recordings" />
}

/** Records a talk or a message with the camera or of the screen, or takes a film that there is. */
function Recorder() {
  const { t } = useTranslation('social')
  const userId = useUserId()
  const { keep, part } = useKeeping()
  const [film, setFilm] = useState<Film>()
  const [hasFailed, setFailed] = useState(false)
  const store = async (id: string, file: File) => {
    setFailed(false)
    await keep(id, file).catch((error: unknown) => {
      console.warn('[recordings] The film was not stored:', error)
      setFailed(true)
      setFilm((now) => now ?? { id, file, address: URL.createObjectURL(file) })
    })
  }
  const filmScreen = () => {
    const id = crypto.randomUUID()
    void recordFilm({
      action: t('keepInRecordings', 'Keep in Recordings'),
      hasFace: true,
      largest,
      take: (file) => keep(id, file),
    })
  }
  // What a page that was lost has recorded waits here.
  useEffect(() => {
    let isGone = false
    const find = async () => {
      const own = (await keptRecordings.list<Kept>()).filter(({ about }) => about.filmOf === userId)
      const contents = await Promise.all(
        own.map(async ({ id }) => ((await isLost(id)) ? keptRecordings.read(id) : undefined)),
      )
      // One that ended at once has no content, and must not hide the others.
      const place = contents.findIndex((one) => one !== undefined)
      const [lost, content] = [own[place], contents[place]]
      if (!lost || !content || isGone) return
      const file = new File([content], lost.about.name, { type: content.type })
      setFilm((now) => now ?? { id: lost.id, file, address: URL.createObjectURL(file) })
    }
    find().catch(() => undefined)
    return () => {
      isGone = true
    }
  }, [userId])
  useFilmGuard(film !== undefined && part === undefined)
  const discard = () => {
    if (film) void keptRecordings.forget(film.id).catch(() => undefined)
    setFilm(undefined)
  }
  return (
    <Page
      title={t('newRecording', 'New Recording')}
      path={<BackToList href="/create/social/recordings" />}
      width="form"
    >
      {part !== undefined && (
        <div className="mb-4 grid gap-2 text-sm">
          {t('storing', 'Saving the video')}
          <Progress label={t('storing', 'Saving the video')} value={part} />
        </div>
      )}
      {hasFailed && (
        <ErrorState
          size="panel"
          title={t('filmNotStored', 'The video could not be saved')}
          text={t('filmIsHere', 'It is still here. Try again once you are online.')}
        />
      )}
      {film ? (
        <div className="grid gap-4">
          {/* It was recorded a moment ago. */}
          {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
          <video src={film.address} controls playsInline className="aspect-video w-full rounded-lg bg-frame" />
          <div className="flex justify-end gap-2">
            <Button disabled={part !== undefined} onClick={discard}>
              {t('recordAgain', 'Record again')}
            </Button>
            <Button variant="primary" loading={part !== undefined} onClick={() => store(film.id, film.file)}>
              {t('keepInRecordings', 'Keep in Recordings')}
            </Button>
          </div>
        </div>
      ) : (
        <Camera onFilm={setFilm} />
      )}
      <div className="mt-8 flex flex-wrap gap-2 border-t pt-6">
        {canRecordFilm() && (
          <Button icon={MonitorUp} onClick={filmScreen}>
            {t('recordScreen', 'Record the screen')}
          </Button>
        )}
        <Button
          icon={Upload}
          disabled={part !== undefined}
          onClick={() => chooseFile('video/*', (file) => void store(crypto.randomUUID(), file))}
        >
          {t('uploadFilm', 'Upload a video')}
        </Button>
      </div>
    </Page>
  )
}

function Camera({ onFilm }: { onFilm: (film: Film) => void }) {
  const { t, i18n } = useTranslation('social')
  const userId = useUserId()
  const { stream, failure, turn } = useDevice('video', true, camera)
  const view = useRef<HTMLVideoElement>(null)
  const [filming, setFilming] = useState<Filming>()
  const [seconds, setSeconds] = useState(0)
  useEffect(() => {
    if (view.current) view.current.srcObject = stream ?? null
  }, [stream])
  useEffect(() => {
    if (!filming) return
    const began = Date.now()
    const timer = setInterval(() => setSeconds(Math.floor((Date.now() - began) / 1000)), 250)
    return () => clearInterval(timer)
  }, [filming])
  useFilmGuard(filming !== undefined)
  const begin = async () => {
    if (!stream) return
    const id = crypto.randomUUID()
    // Whoever gets the link reads it as the title.
    const title = t('recordingFrom', 'Recording from {{day}}', {
      day: new Date().toLocaleDateString(i18n.language, { dateStyle: 'long' }),
    })
    // Without room in the browser it lives as long as the page.
    const isKept = await keptRecordings.write<Kept>(id, { filmOf: userId, name: nameOf(title, 'video/webm') }).then(
      () => true,
      () => false,
    )
    const release = holdRecording(id)
    let place = 0
    setSeconds(0)
    setFilming(
      recordStream(stream, kinds, {
        largest,
        pictureRate: 2_500_000,
        soundRate: 96_000,
        ...(isKept && { keep: (piece: Blob) => keptRecordings.addPiece(id, place++, piece).catch(() => piece) }),
        onEnd(content) {
          setFilming(undefined)
          release()
          if (!content) return
          const file = new File([content], nameOf(title, content.type), { type: content.type })
          onFilm({ id, file, address: URL.createObjectURL(file) })
        },
      }),
    )
  }
  if (failure)
    return (
      <ErrorState
        title={t('noCamera', 'The camera is off')}
        text={t('cameraRefused', 'Let this page use the camera, in the settings of your browser.')}
        onRetry={() => turn(true)}
      />
    )
  return (
    <div className="grid gap-4">
      <video ref={view} autoPlay muted playsInline className="aspect-video w-full -scale-x-100 rounded-lg bg-frame" />
      <div className="flex items-center justify-center gap-3">
        {filming && <span className="tnum text-base font-medium">{clockText(seconds * 1000)}</span>}
        {filming ? (
          <Button size="lg" variant="danger" icon={Square} loading={false} onClick={() => filming.stop()}>
            {t('stop', 'Stop')}
          </Button>
        ) : (
          <Button size="lg" variant="primary" icon={Circle} disabled={!stream} loading={false} onClick={begin}>
            {t('record', 'Record')}
          </Button>
        )}
      </div>
    </div>
  )
}
