/*
 * Shows the files of the film and the sources for further ones. `MediaPanel` switches between the
 * film's own files, stock and music; `FilmFiles` sorts the film's media by kind and draws a
 * `MediaTile` for each. A tile follows the upload and playability of its file by storage key and
 * places the file on the timeline by click or drag. The list comes from the shared film, so files
 * added elsewhere turn up here by themselves.
 */
import { CircleAlert, Music, RotateCw, Smartphone, Upload, Video } from 'lucide-react'
import { Suspense, useState } from 'react'
import { projectTypes } from '~/modules/videos/imports/isProjectFile'
import { mediaTypes } from '~/modules/videos/media/readMedia'
import type { FilmMedia } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { type TimelinePlace, usePlaceMedia, useTakeFiles } from '~/modules/videos/screen/useTakeFiles'
import { useMediaFrames } from '~/modules/videos/timeline/useMediaLooks'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { carry } from '~/shared/drawing/panels/carrying'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { canRecordFilm } from '~/shared/recording/recordFilm'
import { Progress } from '~/shared/ui/Progress'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { showDragGhost } from './dragGhost'
import { FilmAdapter } from './FilmAdapter'

/**
 * Loaded by a dynamic import, so the code of these two parts is fetched apart from the panel. Both
 * have to be rendered inside the `Suspense` of `MediaPanel`.
 */
const MusicPicker = lazyPart(() => import('~/modules/videos/stock/MusicPicker').then((file) => file.MusicPicker))
const StockPanel = lazyPart(() => import('~/shared/drawing/panels/StockPanel').then((file) => file.StockPanel))

function MediaTile({ media }: { media: FilmMedia }) {
  const { t } = useTranslation('videos')
  const { files } = useFilmEditor()
  // Has three states: a number from 0 to 1 while the upload runs, `'failed'`, or undefined when
  // there is nothing to tell. The checks below use `typeof`, because a progress of 0 would
  // otherwise count as no upload.
  const upload = usePart(files.uploads, (uploads) => uploads[media.storageKey])
  const place = usePlaceMedia()
  const { name, duration, type } = media
  const isUnplayable = usePart(files.unplayable, (keys) => keys.has(media.storageKey))
  // Frames are asked for only where a video has no poster; hooks can't be called conditionally, so
  // the condition is passed in.
  const frames = useMediaFrames(media.storageKey, type === 'video' && !media.poster)
  const poster = media.poster ?? frames?.[0]?.address
  // A picture wins over the sign for an unplayable file, and that over the note for sound. The
  // line below puts a failed upload first, then the progress, where 0.42 reads as 42%, then the
  // reason it can't be played, and the name last. An unplayable video with a known duration is
  // said to have only its sound.
  return (
    <li className="grid min-w-0 gap-1">
      <button
        type="button"
        draggable
        onDragStart={(event) => {
          showDragGhost(event, name, poster)
          carry(event, (at) => place([media], at as TimelinePlace))
        }}
        onClick={() => {
          place([media])
          goOnAtStage()
        }}
        className="relative flex aspect-video items-center justify-center overflow-hidden rounded-sm bg-muted text-muted-foreground ring-offset-2 hover:ring-2 hover:ring-input"
      >
        <span className="sr-only">{t('addNamed', 'Add {{name}}', { name })}</span>
        {poster ? (
          <img src={poster} alt="" className="size-full object-cover" draggable={false} />
        ) : isUnplayable ? (
          <CircleAlert size={18} aria-hidden />
        ) : (
          type === 'audio' && <Music size={18} aria-hidden />
        )}
        {duration !== undefined && type !== 'image' && upload === undefined && (
          <span
            aria-hidden
            className="on-ink tnum absolute end-1 bottom-1 rounded-xs bg-frame/80 px-1 text-2xs text-foreground"
          >
            {formatMinutesSeconds(duration)}
          </span>
        )}
        {typeof upload === 'number' && (
          <span className="absolute inset-x-1.5 bottom-1.5">
            <Progress label={t('uploading', 'Uploading {{name}}', { name })} value={upload} />
          </span>
        )}
      </button>
      {upload === 'failed' ? (
        <button
          type="button"
          onClick={() => files.retry(media.storageKey)}
          className="flex items-center gap-1 text-start text-xs text-red-text hover:underline"
        >
          <RotateCw size={12} className="shrink-0" aria-hidden />
          {t('notUploaded', 'Not uploaded. Try again')}
        </button>
      ) : (
        <span className="truncate text-xs text-muted-foreground">
          {typeof upload === 'number'
            ? t('uploadingPart', 'Uploading {{percent}}%', { percent: Math.round(upload * 100) })
            : isUnplayable
              ? type === 'video' && duration !== undefined
                ? t('onlySound', 'Only its sound can be played here')
                : t('cantPlay', 'Can’t be played here')
              : name}
        </span>
      )}
    </li>
  )
}

/**
 * One shared array, so a film without media gives the same value on each render.
 */
const noMedia: FilmMedia[] = []

/** All files of the film, whether or not they stand on the timeline. */
function FilmFiles() {
  const { t } = useTranslation('videos')
  const { content, phoneCode, bringing } = useFilmEditor()
  const media = useObservable(content).media ?? noMedia
  const takeFiles = useTakeFiles()
  const kinds = ['video', 'image', 'audio'] as const
  // Opens on the first kind the film has, in the order of `kinds`, so a film with only sound
  // starts on sound; an empty one starts on videos. `count` remembers how many files there were
  // when the kind was last set, so files already there at the start don't count as new.
  const [{ type, count }, setShown] = useState(() => ({
    type: kinds.find((kind) => media.some((one) => one.type === kind)) ?? 'video',
    count: media.length,
  }))
  const setType = (next: FilmMedia['type']) => setShown({ type: next, count: media.length })
  // What has just been added is what one looks for.
  const newest = media.at(-1)
  // Sets state while rendering, which React allows for a component's own state; it renders again
  // at once. This ends because `setType` stores the new count. With 3 files known and a fourth of
  // kind audio added, the tab turns to sound and the count becomes 4.
  if (newest && media.length > count) setType(newest.type)
  else if (media.length < count) setType(type)
  const shown = media.filter((one) => one.type === type)
  // Upload takes project files as well as media, so `takeFiles` gets both. The button for
  // recording appears only where `canRecordFilm` says so, and it just sets `bringing`; the
  // recording isn't handled here.
  return (
    <>
      <div className="grid shrink-0 gap-3 px-4 pb-3">
        {/* Long words take a row of their own. */}
        <div className="flex flex-wrap gap-2 *:grow">
          <Button
            icon={Upload}
            onClick={() => chooseFiles(`${mediaTypes},${projectTypes}`, (files) => void takeFiles(files))}
          >
            {t('upload', 'Upload')}
          </Button>
          <Button icon={Smartphone} onClick={() => phoneCode.set(true)}>
            {t('phone.fromPhone', 'From phone')}
          </Button>
          {canRecordFilm() && (
            <span className="grid w-full grid-cols-1">
              <Button icon={Video} onClick={() => bringing.set('recording')}>
                <span className="truncate">{t('recordScreen', 'Record screen and camera')}</span>
              </Button>
            </span>
          )}
        </div>
        <Tabs
          variant="segmented"
          label={t('mediaKind', 'Kind of media')}
          value={type}
          onChange={setType}
          tabs={[
            { value: 'video', label: t('media.films', 'Videos') },
            { value: 'image', label: t('media.pictures', 'Images') },
            { value: 'audio', label: t('media.sound', 'Sound') },
          ]}
        />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        {shown.length > 0 ? (
          <ul className="grid grid-cols-2 gap-x-2.5 gap-y-3 pt-1">
            {shown.map((one) => (
              <MediaTile key={one.storageKey} media={one} />
            ))}
          </ul>
        ) : (
          <EmptyState
            size="panel"
            icon={Upload}
            title={t('media.none', 'Nothing here yet')}
            text={t('media.noneText', 'Drop files anywhere on the video.')}
          />
        )}
      </div>
    </>
  )
}

/** The files of the film, and where further ones come from. */
export function MediaPanel() {
  const { t } = useTranslation('videos')
  const { id, workspaceId } = useFilmEditor()
  // Changing the source unmounts `FilmFiles`, so on the way back it chooses its kind of media
  // afresh.
  const [source, setSource] = useState<'film' | 'stock' | 'music'>('film')
  // The film's own files stay outside `Suspense`, as they need no loading of code. `StockPanel` is
  // shared between editors and gets its `FilmAdapter` here, while `MusicPicker` is rendered
  // without one.
  return (
    <>
      <div className="shrink-0 px-4 pb-3">
        <Tabs
          label={t('media.sources', 'Where media comes from')}
          value={source}
          onChange={setSource}
          tabs={[
            { value: 'film', label: t('media.ofFilm', 'This video') },
            { value: 'stock', label: t('media.stock', 'Stock') },
            { value: 'music', label: t('media.music', 'Music') },
          ]}
        />
      </div>
      {source === 'film' && <FilmFiles />}
      <Suspense fallback={<Skeleton size="panel" />}>
        {source === 'stock' && (
          <FilmAdapter>
            <StockPanel kind="videos" workspaceId={workspaceId} designId={id} />
          </FilmAdapter>
        )}
        {source === 'music' && <MusicPicker />}
      </Suspense>
    </>
  )
}
