import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleAlert, FileSearch } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { keepForFilm } from '~/modules/videos/media/mediaFiles'
import { mediaTypes } from '~/modules/videos/media/readMedia'
import type { FilmMedia } from '~/modules/videos/model/film'
import { formatMinutesSeconds } from '~/modules/videos/model/timecode'
import { beginFilm } from '~/modules/videos/starting/beginFilm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { Progress } from '~/shared/ui/Progress'
import { Select } from '~/shared/ui/Select'
import { filmOfSequence, missingFiles } from './filmOfSequence'
import { msOfTicks } from './premiereObjects'
import type { PremiereSequence } from './readSequences'
import { readProjectFiles } from './readProjectFiles'

const lengthOf = ({ durationTicks, videoTracks, audioTracks }: PremiereSequence) =>
  msOfTicks(
    Math.max(
      durationTicks,
      ...[...videoTracks, ...audioTracks].flatMap(({ clips }) => clips.map((one) => one.endTicks)),
    ),
  )

type MissingProps = { names: string[]; onFound: (name: string, file: File) => void }

function MissingFiles({ names, onFound }: MissingProps) {
  const { t } = useTranslation('videos')
  return (
    <section className="grid gap-2">
      <h3 className="flex items-center gap-1.5 text-sm font-medium">
        <CircleAlert size={16} className="text-amber-text" aria-hidden />
        {t('import.missing', {
          defaultValue_one: '{{count}} file is missing',
          defaultValue_other: '{{count}} files are missing',
          count: names.length,
        })}
      </h3>
      <ul className="max-h-52 divide-y overflow-y-auto border-y">
        {names.map((name) => (
          <li key={name} className="flex min-h-11 items-center gap-3 text-sm">
            <span className="min-w-0 flex-1 truncate">{name}</span>
            <Button size="sm" icon={FileSearch} onClick={() => chooseFile(mediaTypes, (file) => onFound(name, file))}>
              {t('import.find', 'Find file')}
            </Button>
          </li>
        ))}
      </ul>
      <p className="text-xs text-muted-foreground">
        {t('import.missingText', 'Clips without their file keep their place. You can drop it there later, too.')}
      </p>
    </section>
  )
}

/** Makes a film of the project of another editing program. */
export function ImportProjectDialog({ file, onClose }: { file: File; onClose: () => void }) {
  const { t } = useTranslation('videos')
  const navigate = useNavigate()
  const [chosen, setChosen] = useState<string>()
  const [found, setFound] = useState<ReadonlyMap<string, File>>(new Map())
  const [done, setDone] = useState(0)
  const read = useQuery({
    queryKey: ['imported-project', file.name, file.size, file.lastModified],
    queryFn: () => readProjectFiles(file),
    networkMode: 'always',
    staleTime: 'static',
    gcTime: 0,
    retry: false,
    structuralSharing: false,
  })
  const { name = '', sequences = [], files: packed = [] } = read.data ?? {}
  const sequence = sequences.find(({ id }) => id === chosen) ?? sequences[0]
  const files = [...packed.map((one) => [one.name, one] as const), ...found]
  const missing = sequence
    ? missingFiles(
        sequence,
        files.map(([known]) => known),
      )
    : []
  const open = useMutation({
    mutationFn: async (from: PremiereSequence) => {
      const media = new Map<string, FilmMedia>()
      setDone(0)
      for (const [known, one] of files) {
        // oxlint-disable-next-line no-await-in-loop -- one after the other, for the memory
        const kept = await keepForFilm(one)
        if (kept) media.set(known, kept)
        setDone((count) => count + 1)
      }
      return beginFilm(filmOfSequence(from, name, media))
    },
    onSuccess: (address) => {
      onClose()
      void navigate(address)
    },
    networkMode: 'always',
    meta: { failureTitle: t('import.failed', 'The project could not be opened') },
  })
  return (
    <Dialog
      size="sm"
      title={t('import.title', 'Open “{{name}}”', { name: file.name })}
      onClose={onClose}
      action={
        sequence && {
          label: t('import.open', 'Open as a new video'),
          loading: open.isPending,
          onClick: () => open.mutate(sequence),
        }
      }
    >
      {read.isError ? (
        <Problem>{reasonOf(read.error)}</Problem>
      ) : !sequence ? (
        <Progress label={t('import.reading', 'Reading the project')} />
      ) : (
        <div className="grid gap-5">
          {sequences.length > 1 && (
            <Select
              label={t('import.sequence', 'Sequence')}
              value={sequence.id}
              options={sequences.map((one) => ({
                value: one.id,
                label: `${one.name} (${formatMinutesSeconds(lengthOf(one))})`,
              }))}
              onChange={setChosen}
            />
          )}
          {missing.length > 0 && (
            <MissingFiles names={missing} onFound={(wanted, one) => setFound((now) => new Map(now).set(wanted, one))} />
          )}
          {missing.length === 0 && (
            <p className="text-sm text-muted-foreground">{t('import.complete', 'All of its files are here.')}</p>
          )}
          {open.isPending && (
            <Progress label={t('import.taking', 'Adding the files')} value={done / Math.max(1, files.length)} />
          )}
        </div>
      )}
    </Dialog>
  )
}
