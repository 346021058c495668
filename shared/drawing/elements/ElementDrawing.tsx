import type { CanvasElement } from '~/shared/drawing/page/element'
import { innerShadowCss } from '~/shared/drawing/paint/shadows'
import { isRectangular } from './boxStyleOf'
import { NoteDrawing } from './board/NoteDrawing'
import { SectionDrawing } from './board/SectionDrawing'
import { StampDrawing } from './board/StampDrawing'
import { ConnectorDrawing } from './connector/ConnectorDrawing'
import { ImageDrawing } from './image/ImageDrawing'
import { ClipFrameDrawing } from './media/ClipFrameDrawing'
import { VideoDrawing } from './media/VideoDrawing'
import { pictureOf, type ResolveStorageUrl } from './pictureOf'
import { EllipseShape } from './shape/EllipseShape'
import { PatternDrawing } from './shape/PatternDrawing'
import { ShapeDrawing } from './shape/ShapeDrawing'
import { PictureShape } from './shape/PictureShape'
import { SvgContent } from './shape/SvgContent'
import { TableDrawing } from './table/TableDrawing'
import { LabelDrawing } from './text/LabelDrawing'
import { TextDrawing } from './text/TextDrawing'

type Props = { element: CanvasElement; resolveStorageUrl?: ResolveStorageUrl }

const chartDrawing = (element: CanvasElement): CanvasElement => ({
  ...element,
  svgContent: element.chartSvgContent,
  svgViewBox: element.chartSvgViewBox,
})

function Drawing({ element, resolveStorageUrl }: Props) {
  const src = pictureOf(element, resolveStorageUrl)
  switch (element.type) {
    case 'text':
      return <TextDrawing element={element} />
    case 'image':
    case 'logo':
      return <ImageDrawing element={element} src={src} />
    case 'video':
      return <VideoDrawing element={element} />
    case 'clip-frame':
      return <ClipFrameDrawing element={element} src={src} />
    case 'circle':
      return (
        <>
          {src ? <PictureShape element={element} src={src} /> : <EllipseShape element={element} />}
          <PatternDrawing element={element} />
          <LabelDrawing element={element} />
        </>
      )
    case 'table':
      return <TableDrawing element={element} />
    case 'chart':
    case 'diagram':
    case 'icon':
      return element.svgContent || element.chartSvgContent ? (
        <SvgContent element={element.svgContent ? element : chartDrawing(element)} />
      ) : null
    case 'sticky':
      return <NoteDrawing element={element} />
    case 'stamp':
      return <StampDrawing element={element} />
    case 'connector':
      return <ConnectorDrawing element={element} />
    case 'group':
      return null
    case 'section':
      return <SectionDrawing element={element} src={src} />
    case 'frame':
      if (src) return <PictureShape element={{ ...element, type: 'rectangle' }} src={src} />
      return element.fill ? <ShapeDrawing element={{ ...element, type: 'rectangle' }} /> : null
    default:
      return element.svgContent && !element.svgPathData ? (
        <SvgContent element={element} />
      ) : (
        <>
          {src ? <PictureShape element={element} src={src} /> : <ShapeDrawing element={element} />}
          <PatternDrawing element={element} />
          <LabelDrawing element={element} />
        </>
      )
  }
}

/** What an element shows within its box. Members of a container have boxes of their own. */
export function ElementDrawing(props: Props) {
  const { element } = props
  const isRound = element.type === 'circle'
  const boxShadow = isRound || isRectangular(element) ? innerShadowCss(element) : undefined
  return (
    <>
      <Drawing {...props} />
      {boxShadow && (
        <div
          className="pointer-events-none absolute inset-0"
          style={{ boxShadow, borderRadius: isRound ? '50%' : 'inherit' }}
        />
      )}
    </>
  )
}
