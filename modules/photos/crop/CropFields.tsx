/*
 * Shows the size, proportions and target of the running crop as fields, and renders nothing while
 * there is none. The crop state of the editor is the single source: fields write a new frame into
 * it, and whatever else changes it shows up here at once. Typed text is held locally until it is
 * committed, and the photo itself is only cropped through finishCrop.
 */
import { type KeyboardEvent, useRef, useState } from 'react'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Input } from '~/shared/ui/Input'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { commitCropHeight, commitCropWidth, type CropState, cropLimits, cropToRatio } from './cropFrame'
import { croppableLayer, endCrop, finishCrop, startCrop } from './cropping'

/**
 * commit turns the typed text into a whole new frame, and onDone ends the crop from the keyboard.
 */
type SideProps = { label: string; mark: string; size: number; commit: (text: string) => CropState; onDone: () => void }

/** The text counts once the field is left; what was given up changes nothing. */
function SideField({ label, mark, size, commit, onDone }: SideProps) {
  const { crop } = usePhotoEditor()
  // Undefined means that nothing was typed, and the field then follows the size of the frame. An
  // emptied field is an empty string, which counts as typed and stays empty.
  const [typed, setTyped] = useState<string>()
  // A ref, because blur() runs finish at once, before a render could bring in a new state value.
  const isGivenUp = useRef(false)
  const finish = () => {
    if (typed !== undefined && !isGivenUp.current) crop.set(commit(typed))
    isGivenUp.current = false
    setTyped(undefined)
  }
  // Enter first commits what was typed, and a second Enter, with nothing typed since, finishes the
  // crop. The keys are kept from handlers further up.
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    event.stopPropagation()
    if (event.key === 'Enter') {
      if (typed === undefined) onDone()
      else finish()
    } else if (event.key === 'Escape') {
      // Must be set before blur(), which calls finish: that skips the commit, clears the mark and
      // shows the size of the frame again.
      isGivenUp.current = typed !== undefined
      event.currentTarget.blur()
    }
  }
  return (
    <Input
      inset
      size="sm"
      inputMode="numeric"
      aria-label={label}
      prefix={<span className="text-xs">{mark}</span>}
      value={typed ?? String(Math.round(size))}
      onChange={setTyped}
      onFocus={({ target }) => target.select()}
      onBlur={finish}
      onKeyDown={press}
    />
  )
}

const ratios = ['1:1', '4:5', '5:4', '2:3', '3:2', '9:16', '16:9']

/** What is cropped, how large, and in which proportions. */
export function CropFields({ isStacked = false }: { isStacked?: boolean }) {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const frame = useObservable(editor.crop)
  // Only the subscription matters: when other layers are chosen, canCropLayer below is worked out
  // anew. It stands before the early return because hooks must run in the same order in each
  // render.
  useObservable(editor.photo.chosen)
  if (!frame) return null
  const limits = cropLimits(frame)
  const finish = () => finishCrop(editor)
  // Sides are whole pixels, so proportions are rarely exact: 9:16 at a height of 1080 gives a
  // width of 608 and a ratio of 0.56296 instead of 0.5625.
  const ratio = ratios.find((name) => {
    const [wide = 1, high = 1] = name.split(':').map(Number)
    return Math.abs(frame.width / frame.height - wide / high) < 0.005
  })
  // While a layer is being cropped the switch stays, so that there is a way back to the photo.
  const canCropLayer = frame.cropTarget === 'layer' || croppableLayer(editor) !== undefined
  // Goes before a matching ratio in the list: an uncropped photo of 1920 by 1080 shows as whole,
  // not as 16:9.
  const isWhole = Math.abs(frame.width - limits.width) < 1 && Math.abs(frame.height - limits.height) < 1
  return (
    <div className={isStacked ? 'grid grid-cols-2 gap-2 px-4 pb-4' : 'flex items-center gap-1.5'}>
      {canCropLayer && (
        <div className={isStacked ? 'col-span-2' : undefined}>
          <SegmentedRadioGroup
            size="sm"
            label={t('crop.target', 'What is cropped')}
            hideLabel
            value={frame.cropTarget}
            onChange={(target) => startCrop(editor, target)}
            options={[
              { value: 'document', label: t('stage', 'Photo') },
              { value: 'layer', label: t('crop.layer', 'Layer') },
            ]}
          />
        </div>
      )}
      <div className={isStacked ? undefined : 'w-20'}>
        <SideField
          label={t('width', 'Width')}
          mark={t('widthMark', 'W')}
          size={frame.width}
          commit={(text) => commitCropWidth(text, frame)}
          onDone={finish}
        />
      </div>
      <div className={isStacked ? undefined : 'w-20'}>
        <SideField
          label={t('height', 'Height')}
          mark={t('heightMark', 'H')}
          size={frame.height}
          commit={(text) => commitCropHeight(text, frame)}
          onDone={finish}
        />
      </div>
      <div className={isStacked ? 'col-span-2' : 'w-28'}>
        <Select
          label={t('crop.ratio', 'Proportions')}
          hideLabel
          inset
          size="sm"
          value={isWhole ? 'whole' : (ratio ?? 'free')}
          onChange={(next) => {
            // '4:5' gives 4 and 5. 'free' gives NaN and the default 0, so it passes both branches
            // and leaves the frame alone.
            const [wide = 0, high = 0] = next.split(':').map(Number)
            if (next === 'whole') editor.crop.set({ ...frame, ...limits })
            else if (wide && high) editor.crop.set(cropToRatio(frame, wide / high))
          }}
          options={[
            { value: 'whole', label: t('crop.whole', 'All of it') },
            { value: 'free', label: t('crop.free', 'Free') },
            ...ratios.map((value) => ({ value, label: value })),
          ]}
        />
      </div>
      <Button size="sm" variant="ghost" onClick={() => endCrop(editor)}>
        {t('common:cancel', 'Cancel')}
      </Button>
      <Button size="sm" variant="primary" onClick={finish}>
        {t('tool.crop', 'Crop')}
      </Button>
    </div>
  )
}
