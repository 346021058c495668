import { useQuery } from '@tanstack/react-query'
import { LoaderCircle } from 'lucide-react'
import { backendClient } from '~/packages/db/backendClient'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fixWebmDuration } from '~/shared/recording/fixWebmDuration'
import { classes } from '~/shared/ui/classes'
import { isAddress, isFilm, isFilmType, mediaPath } from '~/packages/core/meetings/recordingMedia'
import type { MeetingRecording } from '~/modules/meetings/notes/recordings'
import { usePosters } from '~/modules/meetings/notes/usePosters'
import type { Player } from '~/shared/recording/player'
import { PlayerBar } from './PlayerBar'

const bucket = 'auto-live'
const hour = 3600

/** An address from which the browser plays it. It ends, and is asked for anew. */
export function useMediaAddress(recording: MeetingRecording): string | undefined {
  const path = mediaPath(recording)
  const signed = useQuery({
    queryKey: ['notetaker-media', path],
    queryFn: async () => {
      const { data, error } = await backendClient.storage.from(bucket).createSignedUrl(path ?? '', 6 * hour)
      if (error) throw error
      return data.signedUrl
    },
    enabled: path !== undefined,
    staleTime: 5 * hour * 1000,
    // Playing goes on from the same address.
    refetchOnWindowFocus: false,
  })
  const { playback_url, playback_status, video_url, audio_url } = recording
  if (isFilm(recording) && playback_status === 'ready' && playback_url) return playback_url
  return signed.data ?? [video_url, audio_url].find(isAddress)
}

type Props = { recording: MeetingRecording; player: Player; isFolded: boolean }

/** The film or the sound of a recording, above its text. */
export function MediaHeader({ recording, player, isFolded }: Props) {
  const { t } = useTranslation('notes')
  const src = useMediaAddress(recording)
  const posterOf = usePosters([recording])
  const { storage_path, audio_url, video_url, recording_type, duration_seconds, speakers } = recording
  if (isFilmType(recording_type) && !storage_path && !audio_url && !video_url)
    return (
      <output className="flex h-14 items-center gap-2 text-sm text-muted-foreground">
        <LoaderCircle size={16} className="animate-spin" aria-hidden />
        {t('uploading', 'Uploading recording…')}
      </output>
    )
  if (!storage_path && !audio_url && !video_url) return null
  if (!src) return <div className="h-14" />
  const bar = <PlayerBar player={player} turns={speakers} seconds={duration_seconds} />
  const media = {
    src,
    ref: player.attach,
    preload: 'metadata',
    onLoadedMetadata: (event: { currentTarget: HTMLMediaElement }) => fixWebmDuration(event.currentTarget),
  } as const
  if (!isFilm(recording))
    return (
      <>
        {/* What is said stands below as text. */}
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption */}
        <audio {...media} />
        {bar}
      </>
    )
  return (
    <>
      <div className={classes('mt-2 overflow-hidden', isFolded && 'h-0')}>
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption, jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions */}
        <video
          {...media}
          poster={posterOf(recording)}
          playsInline
          onClick={player.toggle}
          className="aspect-video max-h-[40dvh] max-w-full rounded-md bg-black"
        />
      </div>
      {bar}
    </>
  )
}
