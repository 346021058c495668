/*
 * Builds the texts under which permissions are shown, in three constant tables: what can be done
 * to an element, what can be done with a whole design, and the kinds of elements. Each table is
 * made once, when the module loads, and holds no decisions of its own, so whether something is
 * allowed is settled elsewhere. The keys of a table serve also as its type, so a new entry widens
 * the union that callers check against. Entries of the first two tables pass through one helper,
 * which puts them all into the same space of translation keys.
 */
import { text, type Text } from '~/packages/core/text'

/** What a template can allow or forbid. The explanation says what people can do where it is allowed. */
type Rule = { label: Text; explanation: Text }

/**
 * The name becomes part of the translation key and may differ from the key in the table:
 * `design_resize` uses `resizePage`, because `rules:resize.label` already belongs to the size of
 * an element. A name used twice would give two rules the same translation key.
 */
const rule = (name: string, label: string, explanation: string): Rule => ({
  label: text(`rules:${name}.label`, label),
  explanation: text(`rules:${name}.explanation`, explanation),
})

/** What is done to an element, in the words of its rules: `text_move`, and for every kind `move`. */
export const operationRules = {
  add: rule('add', 'Add', 'Put new elements of this kind on a page'),
  editContent: rule('editContent', 'Content', 'Write other words, or choose another image'),
  resize: rule('resize', 'Size', 'Make it larger or smaller'),
  crop: rule('crop', 'Section', 'Choose which part of the image is seen'),
  move: rule('move', 'Place', 'Put it somewhere else on the page'),
  rotate: rule('rotate', 'Rotation', 'Turn or mirror it'),
  duplicate: rule('duplicate', 'Copies', 'Make copies of it'),
  delete: rule('delete', 'Deleting', 'Delete or hide it'),
  styleFill: rule('styleFill', 'Color', 'Give it another color'),
  styleStroke: rule('styleStroke', 'Outline', 'Change its outline'),
  styleOpacity: rule('styleOpacity', 'Opacity', 'Make it more or less transparent'),
  styleEffects: rule('styleEffects', 'Effects', 'Give it shadows and filters'),
  styleCornerRadius: rule('styleCornerRadius', 'Corners', 'Round its corners'),
  styleHighlight: rule('styleHighlight', 'Highlight', 'Mark words with a color'),
  styleAlignment: rule('styleAlignment', 'Alignment', 'Align its lines'),
  styleSpacing: rule('styleSpacing', 'Spacing', 'Change the space between letters and lines'),
  styleFontFamily: rule('styleFontFamily', 'Font', 'Choose another font'),
  styleFontSize: rule('styleFontSize', 'Text size', 'Make the text larger or smaller'),
  styleTextStyle: rule('styleTextStyle', 'Bold and italics', 'Make words bold, italic or underlined'),
} satisfies Record<string, Rule>

/**
 * `satisfies` checks the shape of each entry but keeps the literal keys; an annotation as
 * `Record<string, Rule>` would turn this union into plain `string`.
 */
export type Operation = keyof typeof operationRules

/** What is done with the whole design, and where its pictures may come from. */
export const designRules = {
  design_download: rule('download', 'Download', 'Save it as a file'),
  design_print: rule('print', 'Print', 'Print it, or order prints'),
  design_share: rule('share', 'Share', 'Let others see it'),
  design_animate: rule('animate', 'Movement', 'Let elements move'),
  design_resize: rule('resizePage', 'Page size', 'Change the size of the pages'),
  design_addPage: rule('addPage', 'New pages', 'Add and copy pages'),
  design_deletePage: rule('deletePage', 'Deleting pages', 'Delete pages'),
  design_reorderPages: rule('reorderPages', 'Order of pages', 'Put pages in another order'),
  asset_upload: rule('upload', 'Own files', 'Upload files'),
  asset_personal: rule('personal', 'Personal library', 'Use files of one’s own library'),
  asset_workspace: rule('workspace', 'Workspace library', 'Use files of the workspace'),
  asset_stock_image: rule('stock', 'Stock photos', 'Search for photos'),
  element_edit: rule('elements', 'All elements', 'Change the content of elements'),
  background_editContent: rule('background', 'Background', 'Choose another background'),
} satisfies Record<string, Rule>

/**
 * These keys carry their prefix already, such as `design_` or `asset_`, while an operation stands
 * without one.
 */
export type DesignKey = keyof typeof designRules

/** The kinds of elements by which rules are given, as the keys name them. */
export const elementKinds = {
  text: text('rules:kinds.text', 'Text'),
  image: text('rules:kinds.image', 'Image'),
  logo: text('rules:kinds.logo', 'Logo'),
  icon: text('rules:kinds.icon', 'Icon'),
  video: text('rules:kinds.video', 'Video'),
  shape: text('rules:kinds.shape', 'Shape'),
  qrCode: text('rules:kinds.qrCode', 'QR code'),
  table: text('rules:kinds.table', 'Table'),
  chart: text('rules:kinds.chart', 'Chart'),
  group: text('rules:kinds.group', 'Group'),
} satisfies Record<string, Text>

/**
 * `kindOf` gives back a type it doesn't know unchanged, so its result is a plain string and need
 * not be one of these.
 */
export type ElementKind = keyof typeof elementKinds
