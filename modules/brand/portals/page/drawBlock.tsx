import type { ReactNode } from 'react'
import type { PortalBlock, ShownBlock } from '~/packages/core/portals/portal'
import { jsonText } from '~/packages/db/jsonObject'
import type { BlockType } from '~/modules/brand/portals/blockNames'
import { BrandIdentity } from './BrandIdentity'
import { DocumentList } from './DocumentList'
import { PortalFilm } from './PortalFilm'
import { PortalBand } from './PortalBand'
import type { NamedColor } from './portalLook'
import { PortalSectionFrame } from './PortalSectionFrame'
import { ThingGallery } from './ThingGallery'

export type BlockSurroundings = { shown?: ShownBlock; colors: NamedColor[]; name: string }
type Draw = (block: PortalBlock, around: BlockSurroundings) => ReactNode

const gallery: Draw = (block, { shown }) => (
  <PortalSectionFrame block={block}>
    <ThingGallery blockId={block.id} shown={shown} />
  </PortalSectionFrame>
)

/** How each type of block is drawn. */
const drawn: Record<BlockType, Draw> = {
  hero: (block, { shown, name }) => <PortalBand block={block} picture={shown?.things[0]?.picture} name={name} />,
  cta: (block) => <PortalBand block={block} />,
  rich_text: (block) => <PortalSectionFrame block={block} />,
  brand_kit: (block, { shown, colors }) => (
    <PortalSectionFrame block={block}>
      <BrandIdentity logos={shown?.things ?? []} colors={colors} />
    </PortalSectionFrame>
  ),
  document_library: (block, { shown }) => (
    <PortalSectionFrame block={block}>
      <ThingGallery blockId={block.id} shown={shown} draw={DocumentList} />
    </PortalSectionFrame>
  ),
  video_media: (block, { shown }) => (
    <PortalSectionFrame block={block}>
      <PortalFilm address={jsonText(block.content.url)} film={shown?.things[0]} />
    </PortalSectionFrame>
  ),
  asset_grid: gallery,
  brand_asset_grid: gallery,
  collection_grid: gallery,
  template_grid: gallery,
  template_collection_grid: gallery,
  product_showcase: gallery,
}

const isKnown = (type: string): type is BlockType => type in drawn

export const drawBlock = (block: PortalBlock, around: BlockSurroundings): ReactNode =>
  isKnown(block.block_type) ? drawn[block.block_type](block, around) : null

/** Whether a block has anything to show: a section without content is left out. */
export function hasContent(block: PortalBlock, shown: ShownBlock | undefined, colors: NamedColor[]): boolean {
  const { heading, text, url } = block.content
  if (block.block_type === 'hero') return true
  if (block.block_type === 'rich_text' || block.block_type === 'cta')
    return Boolean(jsonText(heading) || jsonText(text))
  if (block.block_type === 'brand_kit') return colors.length > 0 || Boolean(shown?.things.length)
  return Boolean(shown?.things.length) || (block.block_type === 'video_media' && Boolean(jsonText(url)))
}
