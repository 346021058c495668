/*
 * Describes each block that a portal can hold: its words, icon and sketch, where its contents are
 * picked, and which parts can be edited. The table is keyed by block type, so a type that is added
 * to `BlockType` does not compile until it has an entry here. Two lookups go with it: one from a
 * type that is only known as a string to its entry, and one from the kind of a reference to the
 * list it is picked from. Folders share a list with their files, which is why eight reference
 * kinds lead to six lists.
 */
import {
  FileText,
  Film,
  FolderHeart,
  Images,
  LayoutTemplate,
  Layers,
  Megaphone,
  Package,
  PanelTop,
  Sparkle,
  SwatchBook,
  Type,
  type LucideIcon,
} from 'lucide-react'
import type { ReferenceKind } from '~/packages/core/portals/portal'
import { text, type Text } from '~/packages/core/text'
import type { BlockType } from '~/modules/brand/portals/blockNames'

/**
 * Kinds may share a sketch: `hero` and `cta` both use 'hero', and `asset_grid` and
 * `brand_asset_grid` both use 'image grid'. A new block therefore needs a new name here only if
 * none of these suits it.
 */
export type SketchName =
  | 'hero'
  | 'cards'
  | 'text'
  | 'list'
  | 'video'
  | 'image grid'
  | 'card grid'
  | 'products'
  | 'generic'

/** A list from which things are chosen for a block. */
export type PickerSource = 'files' | 'brand' | 'collections' | 'templates' | 'templateCollections' | 'products'

/**
 * What is optional here narrows or adds something, and leaving it out has a meaning of its own.
 * `brand_kit`, `rich_text` and `cta` have no `sources`, so nothing is picked for them. `hero`
 * shows how the fields combine: it takes one thing, from the files or the brand, and asks for the
 * type 'image'. `asset_grid` names neither a type nor a number and so takes files of any type, as
 * many as one likes.
 */
export type BlockKind = {
  label: Text
  description: Text
  icon: LucideIcon
  sketch: SketchName
  /** Where what it shows is chosen. */
  sources?: PickerSource[]
  /** Only files of this type. */
  fileType?: string
  /** How many things it shows; any number without it. */
  most?: number
  /**
   * Set for every kind in the table at present, but optional, so a block without words can be
   * added.
   */
  hasText?: boolean
  /**
   * Set for `hero` and `cta`.
   */
  hasButton?: boolean
  /**
   * Set for `video_media` alone, which can also pick one video from the files.
   */
  hasFilm?: boolean
}

/** What can stand on a portal, in the order in which it is offered. `drawBlock` says how visitors see each. */
export const blockKinds: Record<BlockType, BlockKind> = {
  hero: {
    label: text('portals:navigator.sectionTypes.hero.label', 'Hero'),
    description: text('portals:navigator.sectionTypes.hero.description', 'A large title with an image'),
    icon: PanelTop,
    sketch: 'hero',
    sources: ['files', 'brand'],
    fileType: 'image',
    most: 1,
    hasText: true,
    hasButton: true,
  },
  brand_kit: {
    label: text('portals:navigator.sectionTypes.brand_kit.label', 'Brand identity'),
    description: text('portals:navigator.sectionTypes.brand_kit.description', 'Logos and colors of the kit'),
    icon: SwatchBook,
    sketch: 'cards',
    hasText: true,
  },
  asset_grid: {
    label: text('portals:navigator.sectionTypes.asset_grid.label', 'Asset gallery'),
    description: text('portals:navigator.sectionTypes.asset_grid.description', 'Images and other files'),
    icon: Images,
    sketch: 'image grid',
    sources: ['files'],
    hasText: true,
  },
  rich_text: {
    label: text('portals:navigator.sectionTypes.rich_text.label', 'Text content'),
    description: text('portals:navigator.sectionTypes.rich_text.description', 'A heading and a few words'),
    icon: Type,
    sketch: 'text',
    hasText: true,
  },
  document_library: {
    label: text('portals:navigator.sectionTypes.document_library.label', 'Document library'),
    description: text('portals:navigator.sectionTypes.document_library.description', 'Files to read, as a list'),
    icon: FileText,
    sketch: 'list',
    sources: ['files', 'brand'],
    hasText: true,
  },
  brand_asset_grid: {
    label: text('portals:navigator.sectionTypes.brand_asset_grid.label', 'Brand assets'),
    description: text('portals:navigator.sectionTypes.brand_asset_grid.description', 'Brand files and palettes'),
    icon: Sparkle,
    sketch: 'image grid',
    sources: ['brand'],
    hasText: true,
  },
  collection_grid: {
    label: text('portals:navigator.sectionTypes.collection_grid.label', 'Collection grid'),
    description: text('portals:navigator.sectionTypes.collection_grid.description', 'Collections of files'),
    icon: FolderHeart,
    sketch: 'cards',
    sources: ['collections'],
    hasText: true,
  },
  template_grid: {
    label: text('portals:navigator.sectionTypes.template_grid.label', 'Template gallery'),
    description: text('portals:navigator.sectionTypes.template_grid.description', 'Templates to begin with'),
    icon: LayoutTemplate,
    sketch: 'card grid',
    sources: ['templates'],
    hasText: true,
  },
  template_collection_grid: {
    label: text('portals:navigator.sectionTypes.template_collection_grid.label', 'Template collections'),
    description: text('portals:navigator.sectionTypes.template_collection_grid.description', 'Templates by subject'),
    icon: Layers,
    sketch: 'card grid',
    sources: ['templateCollections'],
    hasText: true,
  },
  product_showcase: {
    label: text('portals:navigator.sectionTypes.product_showcase.label', 'Product showcase'),
    description: text('portals:navigator.sectionTypes.product_showcase.description', 'Products with their prices'),
    icon: Package,
    sketch: 'products',
    sources: ['products'],
    hasText: true,
  },
  video_media: {
    label: text('portals:navigator.sectionTypes.video_media.label', 'Video media'),
    description: text('portals:navigator.sectionTypes.video_media.description', 'A video to play'),
    icon: Film,
    sketch: 'video',
    sources: ['files'],
    fileType: 'video',
    most: 1,
    hasText: true,
    hasFilm: true,
  },
  cta: {
    label: text('portals:navigator.sectionTypes.cta.label', 'Call to action'),
    description: text('portals:navigator.sectionTypes.cta.description', 'A few words and a button'),
    icon: Megaphone,
    sketch: 'hero',
    hasText: true,
    hasButton: true,
  },
}

/**
 * Types come in as plain strings, and this check lets TypeScript index the table with them.
 */
const isBlockType = (type: string): type is BlockType => type in blockKinds
/**
 * Gives undefined for a type without an entry, such as 'quote', so callers have to be ready for a
 * block that they cannot describe.
 */
export const blockKindOf = (type: string): BlockKind | undefined => (isBlockType(type) ? blockKinds[type] : undefined)

/** In which list something stands that a block names. */
export const sourceOf: Record<ReferenceKind, PickerSource> = {
  file: 'files',
  folder: 'files',
  brand: 'brand',
  brand_folder: 'brand',
  collection: 'collections',
  template: 'templates',
  template_collection: 'templateCollections',
  product: 'products',
}
