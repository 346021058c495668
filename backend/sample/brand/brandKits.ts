import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { branding } from '~/backend/sample/core/workspaces/haldenPapers'
import { colors } from '~/backend/sample/create/designs/drawing'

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
  colors: Object.entries(palette).map(([name, hex]) => ({ name, hex })),
  fonts: [
    { name: 'Headings', family: 'Funnel Display', weight: '700' },
    { name: 'Text', family: 'Golos Text', weight: '400' },
  ],
}

const logo = {
  id: sampleId('Logo Halden'),
  workspace_id: halden,
  name: 'Halden, on light',
  asset_class: 'logo',
  file_url: branding.logo_url,
  mime_type: 'image/svg+xml',
}

const paletteFile = {
  id: sampleId('Palette Halden'),
  workspace_id: halden,
  name: 'Halden Ceramics',
  asset_class: 'color_palette',
  data: { colors: kit.colors },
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
    brand_hub_assets: [logo, paletteFile, ...fonts],
    brand_kit_asset_refs: [{ id: sampleId('Logo in the kit'), brand_kit_id: kit.id, asset_id: logo.id }],
    brand_hub_placeholders: placeholders,
  }),
})
