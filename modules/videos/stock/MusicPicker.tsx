/*
 * Searches music by mood or typed words, plays previews and adds the chosen piece to the film.
 * musicQuery asks the provider first and falls back to the workspace's own sounds when none is
 * connected; both come back as Track, so the list treats them alike. Hearing and choosing are
 * separate states: a preview never selects a piece, and only the add button places one. Workspace
 * files pass a copy gate before they can be chosen.
 */
import { useQuery } from '@tanstack/react-query'
import { LoaderCircle, Music, Pause, Play, PlugZap } from 'lucide-react'
import { useState } from 'react'
import { fileColumns, type LibraryFile, storedFile } from '~/modules/files/services/libraryFile'
import { useCopyGate } from '~/modules/files/services/useCopyGate'
import type { FilmMedia } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { usePlaceMedia } from '~/modules/videos/screen/useTakeFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { backendClient } from '~/packages/db/backendClient'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { type MusicPreset, musicPresets } from './musicPresets'
import { useMusicPreview } from './useMusicPreview'

/** A piece that was found: at the provider by its address, in the workspace by its file. */
type Track = {
  id: string
  title?: string | null
  /**
   * Set for provider pieces only; the row leaves the time out when it is undefined.
   */
  duration?: number
  /**
   * Provider pieces carry a source, workspace pieces a storageKey. Preview and mediaOf tell the
   * two apart by these fields.
   */
  source?: string
  storageKey?: string
  /**
   * Kept for the copy gate, and its presence sends a choice through that gate.
   */
  file?: LibraryFile
}

/**
 * Finds at most 50 active audio files outside the trash, newest first. The pattern characters %, _
 * and \ are removed from the words, so they cannot widen the search.
 */
const ownSounds = async (workspaceId: string, words: string, signal: AbortSignal): Promise<Track[]> => {
  const { data } = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId })
    .select(fileColumns)
    .eq('state', 'active')
    .like('metadata->>mimeType', 'audio/%')
    .ilike('name', `%${words.replaceAll(/[%_\\]/g, '')}%`)
    .order('created_at', { ascending: false })
    .limit(50)
    .abortSignal(signal)
    .throwOnError()
  // A file without a storage key could be neither played nor placed, so it is dropped from the
  // list.
  return data.flatMap((file) => {
    const { storageKey } = storedFile(file)
    return storageKey ? [{ id: file.id, title: file.name, storageKey, file }] : []
  })
}

/** What a provider finds, or else the sounds of the workspace. */
const musicQuery = (workspaceId: string, words: string, isMood: boolean) => ({
  queryKey: ['film-music', workspaceId, words, isMood],
  // Whether a provider is connected is known only from its answer, so the workspace is searched
  // second. The flag is returned with the tracks because the list explains where they come from.
  queryFn: async ({ signal }: { signal: AbortSignal }) => {
    const { isConnected, hits } = await callFunction('pixabay-audio-search', { query: words, per_page: 20 })
    // The words of a mood describe music and would rarely occur in file names, so a mood lists the
    // newest sounds instead. Typed words do filter by name.
    if (!isConnected) return { isConnected, tracks: await ownSounds(workspaceId, isMood ? '' : words, signal) }
    const tracks = hits.map((hit): Track => {
      // Ids become strings to match those of workspace files. The duration is scaled by 1000, so
      // 95 becomes 95000, and goes in that form to both the row and the film.
      return { id: String(hit.id), title: hit.title, duration: hit.duration * 1000, source: hit.audio_url }
    })
    return { isConnected, tracks }
  },
  staleTime: 600_000,
})

type PresetProps = { preset: MusicPreset; isChosen: boolean; onChoose: () => void }

function MusicPresetTile({ preset, isChosen, onChoose }: PresetProps) {
  const { t } = useTranslation('videos')
  const { icon: Icon, label, colors } = preset
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onChoose}
      className={classes(
        'flex h-14 flex-col items-center justify-center gap-1 rounded-md text-xs font-medium ring-offset-2 ring-offset-background aria-pressed:ring-2 aria-pressed:ring-primary',
        ...colors,
      )}
    >
      <Icon size={16} aria-hidden />
      {t(label.key, label.english)}
    </button>
  )
}

type RowProps = {
  track: Track
  isChosen: boolean
  /**
   * Undefined when this piece is neither loading nor playing; the button then offers to play it.
   */
  preview?: 'loading' | 'playing'
  onPreview: () => void
  onChoose: () => void
}

function MusicTrackRow({ track, isChosen, preview, onPreview, onChoose }: RowProps) {
  const { t } = useTranslation('videos')
  const title = track.title || t('music.track', 'Track {{id}}', { id: track.id })
  // While a preview loads the icon spins, but the button is already labelled as one that stops.
  const Icon = preview === 'loading' ? LoaderCircle : preview === 'playing' ? Pause : Play
  return (
    <li
      className={classes(
        'flex h-11 items-center gap-2 rounded-sm px-1.5',
        isChosen ? 'bg-primary-soft' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        aria-label={
          preview ? t('music.stop', 'Stop “{{title}}”', { title }) : t('music.hear', 'Hear “{{title}}”', { title })
        }
        onClick={onPreview}
        className="flex size-8 shrink-0 items-center justify-center rounded-full bg-muted"
      >
        <Icon size={14} className={preview === 'loading' ? 'animate-spin' : undefined} aria-hidden />
      </button>
      <button
        type="button"
        aria-pressed={isChosen}
        onClick={onChoose}
        className="flex h-full min-w-0 flex-1 items-center gap-2 text-start text-sm"
      >
        <span className="min-w-0 flex-1 truncate">{title}</span>
        {track.duration !== undefined && (
          <span className="tnum text-xs text-muted-foreground">{formatMinutesSeconds(track.duration)}</span>
        )}
      </button>
    </li>
  )
}

/** Music by mood or by name. A piece can be heard without being chosen. */
export function MusicPicker() {
  const { t } = useTranslation('videos')
  const { files, workspaceId } = useFilmEditor()
  const place = usePlaceMedia()
  // The first mood is chosen from the start, so the list has something to search for before
  // anything is typed.
  const [preset, setPreset] = useState(musicPresets[0])
  const [search, setSearch] = useState('')
  const [chosen, setChosen] = useState<Track>()
  const [isAdding, setAdding] = useState(false)
  const { playing, toggle, stop } = useMusicPreview()
  const typed = search.trim()
  // Typed words take precedence over the mood: "rain" searches for "rain" as a name, and clearing
  // the field returns to the mood, which stayed selected in the meantime.
  const found = useQuery(musicQuery(workspaceId, typed || (preset?.query ?? ''), typed === ''))
  // Only workspace pieces have a file, so provider pieces add nothing here, and the list is empty
  // until the search has answered.
  const copies = useCopyGate(found.data?.tracks.flatMap(({ file }) => file ?? []) ?? [])
  // A workspace file is adopted by its storage key, while a provider piece is borrowed by its
  // address together with its known duration.
  const mediaOf = async ({ title, duration, source, storageKey, id }: Track): Promise<FilmMedia> => {
    const name = title || t('music.track', 'Track {{id}}', { id })
    if (storageKey) return files.adopt(storageKey, name, 'audio')
    return files.borrow({ type: 'audio', name, duration, source: source ?? '' })
  }
  // The preview stops first, so it does not play on over the film. The choice is cleared only
  // after placing, so after a failure the piece stays chosen and the button can be pressed again.
  const add = async (track: Track) => {
    stop()
    goOnAtStage()
    setAdding(true)
    try {
      place([await mediaOf(track)])
      setChosen(undefined)
    } finally {
      // Runs after a failure too; otherwise the button would go on showing that it is loading.
      setAdding(false)
    }
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div className="grid shrink-0 gap-3 px-4 pb-3">
        <SearchField label={t('music.search', 'Search music')} value={search} onChange={setSearch} />
        <div className="grid grid-cols-3 gap-2">
          {musicPresets.map((one) => (
            <MusicPresetTile
              key={one.id}
              preset={one}
              isChosen={!typed && preset === one && !chosen}
              onChoose={() => {
                setPreset(one)
                // The typed words have to go, because they would outrank the mood just picked. The
                // choice and the preview belong to the old list and end with it.
                setSearch('')
                setChosen(undefined)
                stop()
              }}
            />
          ))}
        </div>
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
        <QueryView query={found} size="panel" errorTitle={t('music.failed', 'The music could not be searched')}>
          {({ isConnected, tracks }) => (
            <>
              {!isConnected && (
                <p className="flex gap-1.5 pb-2 text-xs text-muted-foreground">
                  <PlugZap size={14} className="shrink-0" aria-hidden />
                  {t('music.notConnected', 'No music provider is connected. These are the sounds of your workspace.')}
                </p>
              )}
              {tracks.length === 0 ? (
                <EmptyState size="panel" icon={Music} title={t('music.none', 'No music found')} />
              ) : (
                <ul className="grid gap-0.5">
                  {tracks.map((track) => (
                    <MusicTrackRow
                      key={track.id}
                      track={track}
                      isChosen={chosen?.id === track.id}
                      preview={playing?.id === track.id ? (playing.isLoading ? 'loading' : 'playing') : undefined}
                      onPreview={() =>
                        toggle(track.id, async () => track.source ?? files.addressOf(track.storageKey ?? ''))
                      }
                      onChoose={() => {
                        // A workspace piece becomes the choice only when the gate runs the
                        // callback, whereas a provider piece is chosen at once.
                        if (track.file) void copies.attempt(track.file, () => setChosen(track))
                        else setChosen(track)
                      }}
                    />
                  ))}
                </ul>
              )}
            </>
          )}
        </QueryView>
      </div>
      {chosen && (
        <div className="shrink-0 border-t px-4 py-3">
          <Button variant="primary" loading={isAdding} onClick={() => add(chosen)}>
            {t('music.add', 'Add to the video')}
          </Button>
        </div>
      )}
      {copies.dialog}
    </div>
  )
}
