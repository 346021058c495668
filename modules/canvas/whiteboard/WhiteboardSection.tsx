/*
 * Decides which fields the inspector shows for the chosen elements of a whiteboard. If all share a
 * type that is listed in kinds, that entry gives the title and the component to render. Otherwise
 * two or more elements get one row of colours, meant for those among them that can take it. The
 * fields change the elements through useElementChange, and NoteFields also stores its choices in
 * the design as note.
 */
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'
import { sharedValue, useElementChange } from '~/modules/canvas/editor/inspector/useElementChange'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ConnectorFields } from './ConnectorFields'
import { StampFields } from './StampFields'
import { strongColors, Swatches } from './Swatches'
import { firstNoteColor, type NoteSize, noteSizes } from './whiteboardElements'

type Props = { elements: CanvasElement[] }

const sizes: NoteSize[] = ['S', 'M', 'L']

/** Three sizes of paper, each with letters that fit it; what comes next is like it. */
function NoteFields({ elements }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { canChange, change } = useElementChange(elements, { width: 0 })
  // Replaces the part that is given and takes the other from the stored note, or from
  // firstNoteColor and 'M' while none is stored. Without this, choosing a size would lose the
  // colour chosen before.
  const keep = (next: { color?: string; size?: NoteSize }) => {
    const { color = firstNoteColor, size = 'M' } = design.state.get().note ?? {}
    design.update({ note: { color: next.color ?? color, size: next.size ?? size } })
  }
  const resize = (stickySize: NoteSize) => {
    const { width, height, fontSize } = noteSizes[stickySize]
    // Paper and letters change in one patch, so they keep fitting each other. stickySize is
    // written too because the marked option is read from it and not from the width.
    change({ stickySize, width, height, fontSize })
    keep({ size: stickySize })
  }
  return (
    <>
      <SegmentedRadioGroup
        label={t('whiteboard.size', 'Size')}
        hideLabel
        size="sm"
        isWide
        options={sizes.map((value) => ({
          value,
          label: t(noteSizes[value].label.key, noteSizes[value].label.english),
        }))}
        value={sharedValue(elements, ({ stickySize }) => stickySize)}
        onChange={resize}
        disabled={!canChange}
      />
      <Swatches label={t('whiteboard.color', 'Color')} elements={elements} onColor={(color) => keep({ color })} />
    </>
  )
}

/** The ground of a shape, and the line around it. */
function ShapeFields({ elements }: Props) {
  const { t } = useTranslation('editor')
  // The first row works with the defaults of Swatches and the second is turned to stroke. Choosing
  // an edge colour also sets the width to 2, so a shape without a line gets one that can be seen,
  // and another width is replaced.
  return (
    <>
      <Swatches label={t('whiteboard.color', 'Color')} elements={elements} />
      <p className="pt-1 text-xs text-muted-foreground">{t('whiteboard.edge', 'Edge')}</p>
      <Swatches
        label={t('whiteboard.edge', 'Edge')}
        elements={elements}
        swatches={strongColors}
        read={({ stroke }) => stroke}
        write={(_, stroke) => ({ stroke, strokeWidth: 2 })}
      />
    </>
  )
}

/**
 * The title is kept as an untranslated Text, since these entries are built when the module loads
 * and t is at hand only while rendering.
 */
type Kind = { title: Text; Fields: (props: Props) => React.ReactNode }

/**
 * One entry serves three types, yet a rectangle and a circle chosen together do not get it: the
 * types themselves are compared, not their entries. They get the plain row of colours.
 */
const shape: Kind = { title: text('editor:whiteboard.shape', 'Shape'), Fields: ShapeFields }

function ColorFields({ elements }: Props) {
  const { t } = useTranslation('editor')
  return <Swatches label={t('whiteboard.color', 'Color')} elements={elements} />
}

/** Without a colour it follows the ground. */
function SectionFields({ elements }: Props) {
  const { t } = useTranslation('editor')
  return <Swatches canBeNone label={t('whiteboard.color', 'Color')} elements={elements} />
}

/**
 * Types without an entry fall through to the colour row at the end of WhiteboardSection, which
 * needs at least two elements.
 */
const kinds: Partial<Record<ElementType, Kind>> = {
  sticky: { title: text('editor:whiteboard.tool.sticky', 'Note'), Fields: NoteFields },
  section: { title: text('editor:whiteboard.tool.section', 'Section'), Fields: SectionFields },
  connector: { title: text('editor:whiteboard.tool.connector', 'Connector'), Fields: ConnectorFields },
  stamp: { title: text('editor:whiteboard.tool.stamp', 'Stamp'), Fields: StampFields },
  rectangle: shape,
  circle: shape,
  'svg-path': shape,
}

/**
 * Looked at only when no entry of kinds applies. 'text' has no such entry, so two texts get the
 * row of colours while a single text gets no section. Stamps are left out and keep their look.
 */
const colored = new Set<ElementType>(['sticky', 'section', 'connector', 'rectangle', 'circle', 'svg-path', 'text'])

/** What can be set of the things of a whiteboard: all of one kind, and of several kinds the colour. */
export function WhiteboardSection({ elements }: Props) {
  const { t } = useTranslation('editor')
  // Has no value when the types differ, and kind is then undefined as well.
  const type = sharedValue(elements, (element) => element.type)
  const kind = type && kinds[type]
  if (kind) {
    const title =
      elements.length > 1
        ? t('whiteboard.severalOf', '{{kind}}, {{count}} chosen', {
            kind: t(kind.title.key, kind.title.english),
            count: elements.length,
          })
        : t(kind.title.key, kind.title.english)
    return (
      <InspectorSection title={title}>
        <div className="grid gap-3 pb-1">
          <kind.Fields elements={elements} />
        </div>
      </InspectorSection>
    )
  }
  // The light colours of notes would hide a line that was chosen along with them.
  const found = elements.filter((element) => colored.has(element.type) && element.type !== 'connector')
  // The title counts everything chosen, while the colour goes only to what was found: for a note,
  // a stamp and a line it says 3, and the note alone is recoloured. With nothing to colour there
  // is no section.
  if (elements.length < 2 || !found.length) return null
  return (
    <InspectorSection title={t('whiteboard.several', '{{count}} chosen', { count: elements.length })}>
      <ColorFields elements={found} />
    </InspectorSection>
  )
}
