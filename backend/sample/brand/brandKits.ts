import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { branding } from '~/backend/sample/core/workspaces/haldenPapers'
import { colors } from '~/backend/sample/create/designs/drawing'
import { drawingOf, files } from '~/backend/sample/files/assets'

const palette = {
  Pine: colors.pine,
  Terracotta: colors.terracotta,
  Ochre: colors.ochre,
  Cobalt: colors.cobalt,
  Celadon: colors.celadon,
  Sand: colors.sand,
}

const kit = {
  id: sampleId('Kit Halden Ceramics'),
  workspace_id: halden,
  name: 'Halden Ceramics',
  is_default: true,
  colors: [
    ...Object.entries(palette).map(([name, hex]) => ({ name, hex })),
    {
      name: 'Kiln glow',
      type: 'gradient',
      gradientType: 'linear',
      angle: 160,
      stops: [
        { color: colors.ochre, opacity: 100, position: 0 },
        { color: colors.terracotta, opacity: 100, position: 100 },
      ],
    },
  ],
  fonts: [
    { name: 'Headings', family: 'Funnel Display', weight: '700' },
    { name: 'Text', family: 'Golos Text', weight: '400' },
  ],
  texts: {
    h1: { fontFamily: 'Funnel Display', fontWeight: '700', fontSize: 88, lineHeight: 1.04, color: colors.pine },
    h2: { fontFamily: 'Funnel Display', fontWeight: '700', fontSize: 56, lineHeight: 1.1, color: colors.pine },
    body: { fontFamily: 'Golos Text', fontWeight: '400', fontSize: 28, lineHeight: 1.4, color: colors.pine },
    caption: { fontFamily: 'Golos Text', fontWeight: '500', fontSize: 20, lineHeight: 1.4, color: colors.terracotta },
  },
}

const logo = {
  id: sampleId('Logo Halden'),
  workspace_id: halden,
  name: 'Halden, on light',
  asset_class: 'logo',
  file_url: branding.logo_url,
  mime_type: 'image/svg+xml',
}

/** The same sign for other grounds. */
const otherLogos = [
  { name: 'Halden, on dark', file_url: branding.logo_dark_url },
  { name: 'Halden, sign', file_url: branding.favicon_url },
].map((row) => ({
  ...row,
  id: sampleId(`Logo ${row.name}`),
  workspace_id: halden,
  asset_class: 'logo',
  mime_type: 'image/svg+xml',
}))

const combinations = [
  { name: 'Long evenings', bg_mode: 'light', colors: ['Pine', 'Terracotta', 'Sand'] },
  { name: 'Winter kiln', bg_mode: 'dark', colors: ['Cobalt', 'Celadon', 'Ochre'] },
].map(({ name, bg_mode, colors: names }) => ({
  id: sampleId(`Combination ${name}`),
  workspace_id: halden,
  name,
  asset_class: 'color_combination',
  data: {
    bg_mode,
    colors: names.map((called, at) => ({
      name: called,
      hex: palette[called as keyof typeof palette],
      role: ['primary', 'secondary', 'accent'][at]!,
    })),
  },
}))

const savedTexts = [
  ['Tagline', 'Tableware for long evenings'],
  ['About us, short', 'Halden Ceramics throws, glazes and fires tableware in Oslo.'],
  ['Care', 'Safe in the dishwasher. Warm it slowly: clay remembers every shock.'],
  ['Shop hours', 'Tuesday to Friday 10 to 18, Saturday 11 to 16'],
  ['Delivery', 'Made to order, with you in four to six weeks'],
  ['Signature of the studio', 'Thrown, glazed and fired by hand'],
].map(([name = '', words = '']) => ({
  id: sampleId(`Saved text ${name}`),
  workspace_id: halden,
  name,
  asset_class: 'text',
  data: { text: words },
}))

const pictureFolders = [...new Set(files.map(([, folder]) => folder))]
const keyOf = (name: string) => `${halden}/${sampleId(`Brand picture ${name}`)}.svg`

const pictures = files.map(([name, folder, , , type = 'image']) => ({
  id: sampleId(`Brand picture ${name}`),
  workspace_id: halden,
  folder_id: sampleId(`Brand folder ${folder}`),
  name,
  // Those of the kit stand before all others.
  asset_class: type === 'element' ? type : 'image',
  file_url: `/storage/v1/object/public/brand-assets/${keyOf(name)}`,
  mime_type: 'image/svg+xml',
}))

const paletteFile = {
  id: sampleId('Palette Halden'),
  workspace_id: halden,
  name: 'Halden Ceramics',
  asset_class: 'color_palette',
  data: { colors: Object.entries(palette).map(([name, hex]) => ({ name, hex })) },
}
const fonts = ['Funnel Display', 'Golos Text'].map((name) => ({
  id: sampleId(`Font ${name}`),
  workspace_id: halden,
  name,
  asset_class: 'font',
}))

/** Named places in templates: each from another source. */
const placeholders = [
  { name: 'Opening hours', kind: 'text', variable_key: 'opening_hours', source_type: 'free_input' },
  {
    name: 'Phone',
    kind: 'text',
    variable_key: 'phone',
    source_type: 'user_profile',
    binding: { profile_field_id: 'phone' },
  },
  {
    name: 'Logo',
    kind: 'image',
    variable_key: 'logo',
    source_type: 'brand_asset',
    binding: { scope: 'asset', asset_ids: [logo.id] },
  },
].map((row) => ({ ...row, id: sampleId(`Placeholder ${row.name}`), workspace_id: halden, state: 'active' }))

export default sample({
  rows: () => ({
    brand_kits: [kit],
    brand_hub_folders: pictureFolders.map((name, sort_order) => ({
      id: sampleId(`Brand folder ${name}`),
      workspace_id: halden,
      name,
      sort_order,
    })),
    brand_hub_assets: [logo, ...otherLogos, paletteFile, ...combinations, ...savedTexts, ...fonts, ...pictures],
    brand_kit_asset_refs: [
      { id: sampleId('Logo in the kit'), brand_kit_id: kit.id, asset_id: logo.id, sort_order: 0 },
      ...[...otherLogos, ...combinations].map(({ id, name }, at) => ({
        id: sampleId(`In the kit: ${name}`),
        brand_kit_id: kit.id,
        asset_id: id,
        sort_order: at + 1,
      })),
    ],
    brand_hub_placeholders: placeholders,
  }),
  files: () =>
    files.map(([name, , by, picture]) => ({
      bucket: 'brand-assets',
      name: keyOf(name),
      type: 'image/svg+xml',
      content: drawingOf(picture),
      by: sampleId(by),
    })),
})
