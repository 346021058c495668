import { useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { lengthOf } from '~/modules/videos/model/film'
import { allowedOf } from '~/packages/core/templates/rules/filmRules'
import { fillFilm } from '~/modules/videos/placeholders/fillFilm'
import { drawFilmPicture } from '~/modules/videos/saving/drawFilmPicture'
import { heardIn } from '~/modules/videos/sound/SoundMixer'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { findH264Codec, findVpCodec, probeEncoderSupport } from '~/modules/videos/services/encoders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { fileSize } from '~/shared/files/fileSize'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { failureText } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { askAboutMissing, goOnLabel, missingIn } from './askAboutMissing'
import {
  type ExportChoice,
  type ExportFormat,
  exportFormats,
  exportQualities,
  exportSizes,
  expectedSize,
  nameOfLines,
  sizeOfExport,
  usualChoice,
} from './exportChoice'
import { type FilmExport, prepareExport } from './exportFilm'
import { formOfExport } from './formOfExport'
import { qualityNames } from './qualityNames'
import { runExport } from './runExport'

const keptAs = 'zorvex-film-export'
const mostNamed = 5

/** What this browser can write in a size. */
function useWritable(size: { width: number; height: number }) {
  return useQuery({
    queryKey: ['film-encoders', size.width, size.height],
    queryFn: async () => {
      const [mp4, webm, { aac }] = await Promise.all([
        findH264Codec(size.width, size.height),
        findVpCodec(size.width, size.height),
        probeEncoderSupport(),
      ])
      return { mp4: mp4 !== null, webm: webm !== null, aac }
    },
    networkMode: 'always',
    staleTime: Infinity,
  }).data
}

type MissingProps = { prepared: FilmExport; onGoOn: () => void; onCancel: () => void }

/** Names what the file would lack. */
function Missing({ prepared, onGoOn, onCancel }: MissingProps) {
  const { t } = useTranslation('videos')
  return (
    <div role="alert" className="grid gap-3">
      {missingIn(prepared).map(({ title, names }) => (
        <section key={title} className="grid gap-3">
          <p className="font-medium">{title}</p>
          <ul className="grid gap-1 text-muted-foreground">
            {names.slice(0, mostNamed).map((name) => (
              <li key={name} className="truncate">
                {name}
              </li>
            ))}
            {names.length > mostNamed && (
              <li>{t('export.others', 'and {{count}} more', { count: names.length - mostNamed })}</li>
            )}
          </ul>
        </section>
      ))}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button variant="primary" onClick={onGoOn}>
          {goOnLabel(prepared)}
        </Button>
      </div>
    </div>
  )
}

/** Says that the file may be silent elsewhere, and offers one that is not. */
function UnusualSound({ onTakeWebm }: { onTakeWebm?: false | (() => void) }) {
  const { t } = useTranslation('videos')
  return (
    <div className="grid justify-items-start gap-2 text-xs text-muted-foreground">
      <p>
        {t(
          'export.unusualSound',
          'Some players will play this MP4 without sound, because this browser can’t write AAC. WebM keeps it.',
        )}
      </p>
      {onTakeWebm && (
        <Button size="sm" onClick={onTakeWebm}>
          {t('export.chooseWebm', 'Choose {{name}}', { name: 'WebM' })}
        </Button>
      )}
    </div>
  )
}

const allowedFormat = (formats: string[]) => exportFormats.find((one) => formats.includes(one)) ?? 'mp4'

/** Which file the film shall become. It is written as it is at the click. */
export function ExportFields({ id, name, onClose }: { id: string; name: string; onClose: () => void }) {
  const { t } = useTranslation('videos')
  const { locale } = useLocaleFormat()
  const { content, files, places, workspaceId, held, settle } = useFilmEditor()
  const { data: brand } = useBrandFonts(workspaceId)
  const resolution = usePart(content, (film) => film.resolution)
  const isMuted = usePart(content, (film) => film.isMuted ?? false)
  const [kept, keep] = usePersistedState<ExportChoice>(keptAs, usualChoice)
  const [waiting, setWaiting] = useState<{ prepared: FilmExport; begin: () => void }>()
  const [problem, setProblem] = useState<string>()
  const box = useRef<HTMLDivElement>(null)
  const unanswered = useRef<FilmExport>(undefined)
  // Closing the question says no to it.
  useEffect(() => () => void unanswered.current?.drop(), [])
  const size = sizeOfExport(resolution, kept.lines)
  const writable = useWritable(size)
  const isMp4Missing = writable?.mp4 === false
  const rules = useObservable(held)
  const formats = allowedOf(rules, 'allowedExportFormats')
  const wantedFormat: ExportFormat = kept.format === 'mp4' && isMp4Missing ? 'webm' : kept.format
  const format = exportFormats.find((one) => one === wantedFormat && formats.includes(one)) ?? allowedFormat(formats)
  const qualities = allowedOf(rules, 'allowedQualities')
  const quality = qualities.includes(kept.quality)
    ? kept.quality
    : (exportQualities.findLast((one) => qualities.includes(one)) ?? 'good')
  const choice = { ...kept, format, quality }
  const change = (next: Partial<ExportChoice>) => {
    setProblem(undefined)
    keep({ ...kept, ...next })
  }
  const lines = Math.min(size.width, size.height)
  const isHeard = usePart(content, (film) => heardIn(film).length > 0)
  const isSoundUnusual = format === 'mp4' && writable?.aac === false && isHeard
  const canWrite = format === 'wav' || writable?.[format] !== false

  const start = async () => {
    setProblem(undefined)
    settle()
    // What is changed from now on belongs to the next file.
    const film = content.get()
    if (lengthOf(film) === 0) return setProblem(t('export.empty', 'The video is still empty'))
    try {
      const prepared = await prepareExport(film, choice, { files, fonts: brand?.files ?? [], places: places.get() })
      const begin = () => {
        unanswered.current = undefined
        onClose()
        void drawFilmPicture(fillFilm(film, places.get(), ''), files).then((picture) =>
          runExport(film, prepared, {
            name: `${fileNameOf(name, 'film')}.${format}`,
            form: formOfExport(film, choice),
            picture,
            onSaved: () => logFile('exported', { id, name, kind: 'video' }, format),
          }),
        )
      }
      // Somebody who went on working is asked there.
      if (!box.current) {
        if (await askAboutMissing(prepared)) begin()
      } else if (missingIn(prepared).length > 0) {
        unanswered.current = prepared
        setWaiting({ prepared, begin })
      } else begin()
    } catch (error) {
      console.warn('[videos] The export could not begin:', error)
      setProblem(failureText(error))
    }
  }
  if (waiting) {
    const { prepared, begin } = waiting
    const cancel = () => {
      unanswered.current = undefined
      setWaiting(undefined)
      void prepared.drop()
    }
    return <Missing prepared={prepared} onGoOn={begin} onCancel={cancel} />
  }
  return (
    <div ref={box} className="grid gap-4">
      <div className="grid gap-1.5">
        <SegmentedRadioGroup
          label={t('export.format', 'Format')}
          value={format}
          onChange={(next) => change({ format: next })}
          options={[
            { value: 'mp4' as const, label: 'MP4', disabled: isMp4Missing },
            { value: 'webm' as const, label: 'WebM' },
            { value: 'wav' as const, label: t('export.soundOnly', 'Sound only') },
          ].filter(({ value }) => formats.includes(value))}
        />
        {isMp4Missing && format !== 'wav' && (
          <p className="text-xs text-muted-foreground">
            {canWrite
              ? t('export.noMp4', 'This browser can’t write MP4 in this size')
              : t('export.noFilm', 'This browser can’t write videos in this size. Choose a smaller one')}
          </p>
        )}
        {isSoundUnusual && (
          <UnusualSound onTakeWebm={formats.includes('webm') && writable?.webm && (() => change({ format: 'webm' }))} />
        )}
      </div>
      {format !== 'wav' && (
        <>
          <Select
            label={t('export.size', 'Size')}
            value={String(lines)}
            options={exportSizes(resolution).map((one) => ({
              value: String(one.lines),
              label: `${nameOfLines(one.lines)}  ${one.width} × ${one.height}`,
            }))}
            onChange={(next) => {
              const own = Math.min(resolution.width, resolution.height)
              change({ lines: Number(next) === own ? undefined : Number(next) })
            }}
          />
          <SegmentedRadioGroup
            label={t('export.quality', 'Quality')}
            value={quality}
            onChange={(quality) => change({ quality })}
            options={exportQualities
              .filter((value) => allowedOf(rules, 'allowedQualities').includes(value))
              .map((value) => ({ value, label: t(qualityNames[value].key, qualityNames[value].english) }))}
          />
        </>
      )}
      {isMuted && (
        <p className="text-xs text-muted-foreground">{t('export.muted', 'All sound in this video is off')}</p>
      )}
      {problem && (
        <p role="alert" className="text-red-text">
          {problem}
        </p>
      )}
      <div className="-mx-4 flex items-center justify-between border-t px-4 pt-3">
        <span className="text-muted-foreground">
          {t('export.about', 'About {{size}}', { size: fileSize(expectedSize(content.get(), choice), locale) })}
        </span>
        <Button variant="primary" disabled={!canWrite} onClick={start}>
          {t('export.title', 'Export')}
        </Button>
      </div>
    </div>
  )
}
