import {
  Captions,
  ChartColumn,
  ChevronDown,
  Layers2,
  PencilLine,
  RotateCcw,
  RotateCw,
  Scaling,
  Trash2,
  Type,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fillOf, outlineOf, paintPicture, resetPicture } from '~/modules/documents/schema/pictures/paintPicture'
import { readMadeFrom } from '~/modules/documents/schema/pictures/madeFrom'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { shownUnit } from '~/shared/writing/document/pageSettings'
import { useObservable } from '~/shared/editor/observable'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { useTextPart } from '~/shared/writing/editor/textState'
import { keepFocus } from '~/shared/writing/keepFocus'
import { AltTextField } from './AltTextField'
import { ArrangeGroup, FillGroup, OutlineGroup } from './LookGroups'
import { changePicture, pictureAt } from './pictureActions'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { RibbonPopover } from './RibbonPopover'

/** The chosen picture. */
export function PictureTab() {
  const { t } = useTranslation('editor')
  const { editor, making } = useDocumentEditor()
  const picture = useTextPart(editor, pictureAt)
  return (
    <>
      <ArrangeGroup
        wrap={picture?.dataWrap}
        place={picture?.dataPosition}
        onChange={({ wrap: dataWrap, place: dataPosition }) =>
          changePicture(editor, { ...(dataWrap && { dataWrap }), ...(dataPosition && { dataPosition }) })
        }
      />
      {picture?.drawingStrokes && (
        <RibbonGroup label={t('ribbon.section.drawing', 'Sketch')}>
          <RibbonButton
            icon={PencilLine}
            label={t('ribbon.editDrawing', 'Edit drawing')}
            onClick={() => making.set('drawing')}
          />
        </RibbonGroup>
      )}
      {picture?.madeFrom && (
        <RibbonGroup label={t('ribbon.section.content', 'Content')}>
          {readMadeFrom(picture.madeFrom)?.kind === 'chart' ? (
            <RibbonButton
              icon={ChartColumn}
              label={t('ribbon.editChart', 'Change the numbers')}
              onClick={() => making.set('chart')}
            />
          ) : (
            <RibbonButton
              icon={Type}
              label={t('ribbon.editTextArt', 'Change the words')}
              onClick={() => making.set('textArt')}
            />
          )}
        </RibbonGroup>
      )}
      {picture && (
        <>
          <RibbonGroup label={t('ribbon.section.adjust', 'Adjust')} folded={{ icon: RotateCcw, below: 'large' }}>
            <RibbonButton
              icon={RotateCcw}
              label={t('ribbon.resetPicture', 'Reset Picture')}
              onClick={() => changePicture(editor, resetPicture(picture))}
            />
            <div className="flex flex-col">
              <IconButton
                size="sm"
                icon={RotateCw}
                label={t('pictureTab.rotate', 'Turn to the right')}
                onClick={() => changePicture(editor, { rotation: (picture.rotation + 90) % 360 })}
                {...keepFocus}
              />
              <IconButton
                size="sm"
                icon={Layers2}
                label={t('pictureTab.shadow', 'Shadow')}
                aria-pressed={picture.shadow}
                onClick={() => changePicture(editor, { shadow: !picture.shadow })}
                {...keepFocus}
              />
            </div>
          </RibbonGroup>
          <FillGroup
            fill={fillOf(picture)}
            onChange={(fill) => changePicture(editor, paintPicture(picture, { fill }))}
          />
          <OutlineGroup
            outline={outlineOf(picture)}
            onChange={(outline) => changePicture(editor, paintPicture(picture, { outline }))}
          />
        </>
      )}
      <RibbonGroup label={t('ribbon.section.pictureSize', 'Size')} folded={{ icon: Scaling, below: 'large' }}>
        <PictureSize />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.accessibility', 'Accessibility')}>
        <AltText key={picture?.src} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.delete', 'Delete')} last>
        <RibbonButton
          icon={Trash2}
          label={t('ribbon.delete', 'Delete')}
          onClick={() => editor.chain().focus().deleteSelection().run()}
        />
      </RibbonGroup>
    </>
  )
}

/** Both sides keep their proportions: an edge of the picture changes them. */
function PictureSize() {
  const { t } = useTranslation('editor')
  const { editor, settings } = useDocumentEditor()
  const picture = useTextPart(editor, pictureAt)
  const unit = shownUnit(useObservable(settings))
  const perUnit = 96 / unit.length
  const { width, height } = picture ?? {}
  const field = (label: string, value: number | null | undefined) => (
    <NumberField
      inset
      label={label}
      unit={` ${unit.name}`}
      placeholder={t('ribbon.auto', 'Auto')}
      min={0.5}
      step={0.1}
      value={value ? Math.round((value / perUnit) * 100) / 100 : null}
      onChange={(next) => {
        if (!next) return
        const share = value ? (next * perUnit) / value : 1
        const scaled = (side: number | null | undefined) => (side ? Math.round(side * share) : null)
        changePicture(editor, value ? { width: scaled(width), height: scaled(height) } : { width: next * perUnit })
      }}
    />
  )
  return (
    <div className="grid w-32 gap-1">
      {field(t('picture.width', 'Width'), width)}
      {height && field(t('picture.height', 'Height'), height)}
    </div>
  )
}

function AltText() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const hasAlt = useTextPart(editor, (state) => Boolean(pictureAt(state)?.alt))
  return (
    <RibbonPopover icon={Captions} label={t('ribbon.altText', 'Alt Text')} caret={ChevronDown} isActive={hasAlt}>
      {() => (
        <div className="w-64">
          <AltTextField />
        </div>
      )}
    </RibbonPopover>
  )
}
