import type { CSSProperties, ReactNode } from 'react'
import type { PageBackground } from './designPage'
import type { CanvasElement } from './element'
import { membersByContainer } from './elementTree'
import { maskOf } from './mask'
import { ElementLink } from '~/shared/drawing/elements/ElementLink'
import { boxStyleOf } from '~/shared/drawing/elements/boxStyleOf'
import { VoteCount } from '~/shared/drawing/elements/board/VoteCount'
import { ElementDrawing } from '~/shared/drawing/elements/ElementDrawing'
import { MaskedMembers } from '~/shared/drawing/elements/mask/MaskedMembers'
import { drawnPieces, isPlainShape, plainShape, PlainShapes } from '~/shared/drawing/elements/shape/PlainShapes'
import type { ResolveStorageUrl } from '~/shared/drawing/elements/pictureOf'
import { PageBackgroundView } from './PageBackgroundView'

/** Of texts without a colour, whatever the theme around the page. */
export const ink = '#121a2b'

type Page = { members: Map<string, CanvasElement[]>; resolveStorageUrl?: ResolveStorageUrl; isLive?: boolean }

/** Elements in their order, with all that lies in them. */
export function DrawnElements({ elements, ...page }: Page & { elements: CanvasElement[] }) {
  // Votes are counted at the corner of their note.
  const shown = elements.filter(({ visible, voteId }) => visible !== false && !voteId)
  return drawnPieces(shown, isPlainShape).map(([element, ...others]) =>
    others.length ? (
      <PlainShapes key={element.id}>{[element, ...others].map(plainShape)}</PlainShapes>
    ) : (
      <div key={element.id} data-element-id={element.id} style={boxStyleOf(element)}>
        <ElementDrawing element={element} resolveStorageUrl={page.resolveStorageUrl} />
        {page.isLive && element.href && <ElementLink element={element} />}
        {page.members.has(element.id) && <Members container={element} {...page} />}
        {element.type === 'sticky' && <VoteCount members={page.members.get(element.id)} />}
      </div>
    ),
  )
}

function Members({ container, ...page }: Page & { container: CanvasElement }) {
  const members = page.members.get(container.id) ?? []
  const mask = maskOf(container, members)
  return (
    <MaskedMembers mask={mask} resolveStorageUrl={page.resolveStorageUrl}>
      <DrawnElements elements={members.filter((member) => member !== mask)} {...page} />
    </MaskedMembers>
  )
}

type Props = {
  elements: CanvasElement[]
  canvasWidth: number
  canvasHeight: number
  background?: PageBackground
  resolveStorageUrl?: ResolveStorageUrl
  /** What lies over the elements, in pixels of the page. */
  children?: ReactNode
  /** For whoever the design was made for: its links lead somewhere. */
  isLive?: boolean
}

/** One page of a design, to look at only. It is as wide as its place and keeps the page's proportions. */
export function StaticPageView(props: Props) {
  const { elements, canvasWidth, canvasHeight, background, resolveStorageUrl, isLive, children } = props
  const members = membersByContainer(elements)
  // The quotient of two lengths, which CSS gives by way of an angle: the page fits at once, and nothing is measured.
  const scale = `scale(tan(atan2(var(--page-room), ${canvasWidth}px)))`
  const place = { '--page-room': '100cqw', width: canvasWidth, height: canvasHeight, transform: scale, color: ink }
  return (
    <div
      className="pointer-events-none relative isolate w-full overflow-hidden select-none [container-type:inline-size]"
      style={{ aspectRatio: `${canvasWidth} / ${canvasHeight}` }}
    >
      <div
        className="absolute top-0 left-0 origin-top-left overflow-hidden text-left [direction:ltr]"
        style={place as CSSProperties}
      >
        <PageBackgroundView background={background} resolveStorageUrl={resolveStorageUrl} />
        <DrawnElements elements={members.get('') ?? []} {...{ members, resolveStorageUrl, isLive }} />
        {children}
      </div>
    </div>
  )
}
