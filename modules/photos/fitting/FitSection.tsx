import { Box, Check, Circle, Cylinder, Move, ScanLine, Square } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { section, sectionHeading } from '~/modules/photos/inspector/section'
import { type Artwork, artworksOf, type FaceName, type Projection } from '~/modules/photos/model/fitted'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Slider } from '~/shared/ui/Slider'
import { ArtworkChoice } from './ArtworkChoice'
import { ArtworkTile } from './ArtworkTile'
import { applyFitting, changeFitting, chooseArtwork, chooseProjection, leaveFitting } from './fittingCommands'
import { cubeFaces } from './meshes'
import type { OpenFitting } from './openFitting'
import { useFitArtwork } from './useFitArtwork'

const faceLabels = {
  front: text('photos:fitting.front', 'Front'),
  right: text('photos:fitting.right', 'Right side'),
  left: text('photos:fitting.left', 'Left side'),
  top: text('photos:fitting.top', 'Top'),
  bottom: text('photos:fitting.bottom', 'Bottom'),
  back: text('photos:fitting.back', 'Back'),
}

const shapes = [
  { value: 'plane', label: text('photos:fitting.flat', 'Flat'), icon: Square },
  { value: 'tube', label: text('photos:fitting.tube', 'Tube'), icon: Cylinder },
  { value: 'sphere', label: text('photos:fitting.ball', 'Ball'), icon: Circle },
  { value: 'cube', label: text('photos:fitting.box', 'Box'), icon: Box },
] as const

/** The design on a surface, or its place while there is none. */
function DesignField({ artwork, label, face }: { artwork?: Artwork; label: string; face?: FaceName }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const [isChoosing, setChoosing] = useState(!artwork && !face)
  const [isMoving, setMoving] = useState(false)
  const change = (next: Partial<Artwork>) => artwork && chooseArtwork(editor, { ...artwork, ...next }, face)
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-2">
      <div className="flex items-center gap-2">
        {artwork && <ArtworkTile src={artwork.src} />}
        <span className="min-w-0 flex-1">
          <span className="block text-xs text-muted-foreground">{label}</span>
          {artwork && <span className="block truncate text-sm font-medium">{artwork.name}</span>}
        </span>
        {artwork && face && (
          <IconButton
            size="sm"
            icon={Move}
            label={t('fitting.moveDesign', 'Size and place')}
            aria-expanded={isMoving}
            onClick={() => setMoving(!isMoving)}
          />
        )}
        {(artwork || face) && (
          <Button size="sm" variant="secondary" aria-expanded={isChoosing} onClick={() => setChoosing(!isChoosing)}>
            {artwork ? t('fitting.change', 'Change') : t('fitting.choose', 'Choose')}
          </Button>
        )}
      </div>
      {artwork && isMoving && (
        <>
          <Slider
            size="sm"
            unit="%"
            label={t('effect.size', 'Size')}
            min={100}
            max={400}
            initial={100}
            value={artwork.scale ?? 100}
            onChange={(scale) => change({ scale })}
          />
          <Slider
            size="sm"
            unit="%"
            label={t('fitting.across', 'Across')}
            min={-100}
            initial={0}
            value={artwork.x ?? 0}
            onChange={(x) => change({ x })}
          />
          <Slider
            size="sm"
            unit="%"
            label={t('fitting.down', 'Down')}
            min={-100}
            initial={0}
            value={artwork.y ?? 0}
            onChange={(y) => change({ y })}
          />
          <Slider
            size="sm"
            unit="°"
            label={t('fitting.turnDesign', 'Angle')}
            max={270}
            step={90}
            initial={0}
            value={artwork.turn ?? 0}
            onChange={(turn) => change({ turn })}
          />
        </>
      )}
      {isChoosing && (
        <ArtworkChoice
          onChoose={(chosen) => {
            chooseArtwork(editor, chosen, face)
            setChoosing(false)
          }}
        />
      )}
    </div>
  )
}

type Sliding = { label: string; min?: number; max?: number; unit?: string; value: number; initial: number }

function BoxFields({
  open,
  slider,
}: {
  open: OpenFitting
  slider: (one: Sliding, set: (value: number) => void) => ReactNode
}) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { box, corners, faces } = open
  const set = (next: Partial<typeof box>) => changeFitting(editor, { box: { ...box, ...next } })
  const seen = cubeFaces(corners, box).filter(({ visible }) => visible)
  return (
    <>
      {slider(
        { label: t('fitting.turn', 'Turn'), min: -80, max: 80, unit: '°', value: box.turn, initial: 35 },
        (turn) => set({ turn }),
      )}
      {slider(
        { label: t('fitting.tilt', 'Tilt'), min: -80, max: 80, unit: '°', value: box.tilt, initial: 20 },
        (tilt) => set({ tilt }),
      )}
      {slider({ label: t('fitting.depth', 'Depth'), min: 5, max: 300, value: box.depth, initial: 100 }, (depth) =>
        set({ depth }),
      )}
      {seen.map(({ name }) => (
        <DesignField
          key={name}
          face={name}
          artwork={faces[name]}
          label={t(faceLabels[name].key, faceLabels[name].english)}
        />
      ))}
    </>
  )
}

function OpenFields({ open }: { open: OpenFitting }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { projection, bulge, rounding, light, opacity, status, baseName, artwork } = open
  const hasDesign = artworksOf(open).length > 0
  const slider = ({ unit = '%', ...one }: Sliding, onChange: (value: number) => void) => (
    <Slider key={one.label} size="sm" unit={unit} {...one} onChange={onChange} />
  )
  return (
    <>
      <output className="block text-sm text-muted-foreground">{status ?? baseName}</output>
      {projection !== 'cube' && (
        <DesignField key={artwork ? 'design' : 'none'} artwork={artwork} label={t('fitting.design', 'Design')} />
      )}
      <SegmentedRadioGroup<Projection>
        size="sm"
        isWide
        label={t('fitting.shape', 'Shape')}
        value={projection}
        onChange={(next) => chooseProjection(editor, next)}
        options={shapes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
      />
      {projection === 'cube' ? (
        <BoxFields open={open} slider={slider} />
      ) : (
        slider(
          {
            label: t('fitting.bulge', 'Bulge'),
            min: projection === 'sphere' ? 0 : -100,
            value: bulge,
            initial: projection === 'sphere' ? 100 : 0,
          },
          (next) => changeFitting(editor, { bulge: next }),
        )
      )}
      {slider({ label: t('fitting.corners', 'Corners'), max: 50, value: rounding, initial: 0 }, (next) =>
        changeFitting(editor, { rounding: next }),
      )}
      {slider({ label: t('fitting.light', 'Light'), value: light, initial: 42 }, (next) =>
        changeFitting(editor, { light: next }),
      )}
      {slider(
        { label: t('common:toolOptions.opacity', 'Opacity'), value: Math.round(opacity * 100), initial: 100 },
        (next) => changeFitting(editor, { opacity: next / 100 }),
      )}
      <div className="flex gap-2 pt-1">
        <Button
          size="sm"
          variant="primary"
          icon={Check}
          disabled={!hasDesign}
          loading={false}
          onClick={() => applyFitting(editor)}
        >
          {t('apply', 'Apply')}
        </Button>
        <Button size="sm" variant="ghost" onClick={() => leaveFitting(editor)}>
          {t('common:cancel', 'Cancel')}
        </Button>
      </div>
    </>
  )
}

/** Lays a design on what is selected in the photo. */
export function FitSection() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const open = useObservable(editor.fitting)
  const fit = useFitArtwork()
  return (
    <section className={section}>
      <h2 className={sectionHeading}>{t('fitting.title', 'Fit to this photo')}</h2>
      {open ? (
        <OpenFields open={open} />
      ) : (
        <>
          <p className="text-sm text-muted-foreground">
            {t('fitting.how', 'Select the front of a cup, a sign or a screen, and lay a design on it.')}
          </p>
          <Button size="sm" icon={ScanLine} loading={false} onClick={fit}>
            {t('fitting.action', 'Fit artwork')}
          </Button>
        </>
      )}
    </section>
  )
}
