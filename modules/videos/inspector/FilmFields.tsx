import { framedTracks } from '~/modules/videos/effects/findSubjects'
import { allowedOf } from '~/packages/core/templates/rules/filmRules'
import { changeSlide, slideIn } from '~/modules/videos/model/slides'
import { useShownTime } from '~/modules/videos/screen/useShownTime'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { useObservable, usePart } from '~/shared/editor/observable'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Select } from '~/shared/ui/Select'
import { GridFields } from './GridFields'
import { section } from './sections'

const sizes = [
  { width: 1920, height: 1080, key: '16:9' },
  { width: 1080, height: 1920, key: '9:16' },
  { width: 1080, height: 1080, key: '1:1' },
  { width: 1080, height: 1350, key: '4:5' },
]

/** What belongs to the film as a whole. */
export function FilmFields() {
  const { t } = useTranslation('videos')
  const { content, files, workspaceId, isReadOnly, held, run, runLive, settle } = useFilmEditor()
  const shapes = allowedOf(useObservable(held), 'allowedAspectRatios')
  const resolution = usePart(content, (film) => film.resolution)
  const time = useShownTime()
  const slide = usePart(content, ({ slides }) => slides && slideIn(slides, time))
  const background = usePart(content, (film) => film.backgroundColor)
  const { data: swatches } = useBrandSwatches(workspaceId)
  const { width, height } = resolution
  const resize = async (next: { width: number; height: number }) => {
    const step = text('videos:step.size', 'Size of the video')
    const film = content.get()
    const isSameShape = Math.abs(next.width / next.height - width / height) < 0.01
    const tracks = isSameShape ? film.tracks : await framedTracks(film, files)
    // Whoever went on working meanwhile keeps that.
    const isFresh = content.get().tracks === film.tracks
    run({ label: step, film: { resolution: next, ...(isFresh && !isSameShape && { tracks }) } })
  }
  const nameOf = (size: { width: number; height: number; key?: string }) =>
    `${size.key ? `${size.key} · ` : ''}${size.width} × ${size.height}`
  const known = sizes.some((size) => size.width === width && size.height === height)
  const options = [
    ...(known ? [] : [{ width, height, key: '' }]),
    ...sizes.filter(({ key }) => shapes.includes(key)),
  ].map((size) => ({
    value: `${size.width}x${size.height}`,
    label: nameOf(size),
  }))
  return (
    <div className={section}>
      <h2 className="text-sm font-semibold">{t('film.title', 'Video')}</h2>
      <Select
        label={t('film.size', 'Size')}
        value={`${width}x${height}`}
        disabled={isReadOnly}
        options={options}
        onChange={(value) => {
          const [next = width, high = height] = String(value).split('x').map(Number)
          void resize({ width: next, height: high })
        }}
      />
      <ColorPicker
        label={slide ? t('film.slideBackground', 'Background of the slide') : t('film.background', 'Background')}
        value={slide?.backgroundColor ?? background}
        disabled={isReadOnly}
        swatches={swatches}
        onChange={(backgroundColor) =>
          runLive(
            slide
              ? changeSlide(content.get(), slide.id, { backgroundColor })
              : { label: text('videos:step.background', 'Background'), film: { backgroundColor } },
          )
        }
        onCommit={settle}
      />
      <GridFields />
    </div>
  )
}
