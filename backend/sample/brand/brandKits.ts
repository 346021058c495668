import { createHash } from 'node:crypto'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { branding } from '~/backend/sample/core/workspaces/haldenPapers'
import { colors } from '~/backend/sample/create/designs/drawing'
import { drawingOf, files } from '~/backend/sample/files/assets'
import { glazingFilm, kilnAlarm } from '~/backend/sample/files/assets/manuals'

const palette = {
  Pine: colors.pine,
  Terracotta: colors.terracotta,
  Ochre: colors.ochre,
  Cobalt: colors.cobalt,
  Celadon: colors.celadon,
  Sand: colors.sand,
}

/** As the printer mixes them. */
const printed: Record<string, { c: number; m: number; y: number; k: number }> = {
  Pine: { c: 70, m: 42, y: 62, k: 48 },
  Terracotta: { c: 12, m: 76, y: 82, k: 8 },
}

const kit = {
  id: sampleId('Kit Halden Ceramics'),
  workspace_id: halden,
  name: 'Halden Ceramics',
  is_default: true,
  colors: [
    ...Object.entries(palette).map(([name, hex]) => ({ name, hex, cmyk: printed[name] })),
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

/** The brand of the shop, which its people work with. */
const shopKit = {
  id: sampleId('Kit Halden Shop'),
  workspace_id: halden,
  name: 'Halden Shop',
  colors: ['Terracotta', 'Sand', 'Pine'].map((name) => ({ name, hex: palette[name as keyof typeof palette] })),
  fonts: [{ name: 'Headings', family: 'Funnel Display', weight: '700' }],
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
  { name: 'Halden, sign', file_url: branding.favicon_url, data: { width: 24, height: 24 } },
].map((row) => ({
  ...row,
  id: sampleId(`Logo ${row.name}`),
  workspace_id: halden,
  asset_class: 'logo',
  mime_type: 'image/svg+xml',
}))

const combinations = [
  { name: 'Long evenings', bg_mode: 'light', colors: ['Pine', 'Terracotta', 'Sand'] },
  { name: 'Winter kiln', bg_mode: 'dark', colors: ['Cobalt', 'Sand', 'Ochre'] },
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

const checksumOf = (picture: string) => createHash('sha256').update(drawingOf(picture)).digest('hex')

const pictures = files.map(([name, folder, , picture, type = 'image']) => ({
  id: sampleId(`Brand picture ${name}`),
  workspace_id: halden,
  folder_id: sampleId(`Brand folder ${folder}`),
  name,
  // Those of the kit stand before all others.
  asset_class: type === 'element' ? type : 'image',
  file_url: `/storage/v1/object/public/brand-assets/${keyOf(name)}`,
  mime_type: 'image/svg+xml',
  file_size: drawingOf(picture).length,
  checksum: checksumOf(picture),
  data: { original_name: `${name}.svg`, extension: 'svg', width: 400, height: 400 },
}))

/** For the press: only Sales sees them, so they lie with the private files. */
const pressFiles = ['Studio shelf', 'Cobalt bottle', 'Opening day'].map((name) => {
  const id = sampleId(`Press picture ${name}`)
  return {
    id,
    name,
    picture: files.find(([one]) => one === name)![3],
    key: `${halden}/brand_hub_assets/${id}/picture.svg`,
  }
})
const pressKit = sampleId('Brand folder Press kit')
const portraits = sampleId('Brand folder Portraits')

const film = {
  id: sampleId('Brand film'),
  name: 'Glazing in ten minutes',
  ending: 'webm',
  mime: 'video/webm',
  kind: 'video',
  content: glazingFilm(),
}
const sound = {
  id: sampleId('Brand sound'),
  name: 'Kiln alarm',
  ending: 'wav',
  mime: 'audio/wav',
  kind: 'audio',
  content: kilnAlarm(),
}
const recordings = [film, sound].map((file) => ({
  ...file,
  key: `${halden}/brand_hub_assets/${file.id}/file.${file.ending}`,
}))

/** One uploaded family with three weights. */
const family = {
  id: sampleId('Family Halden Text'),
  workspace_id: halden,
  name: 'Halden Text',
  family_name: 'Halden Text',
}
const weights = [400, 500, 700].map((weight) => ({
  id: sampleId(`Halden Text ${weight}`),
  family_id: family.id,
  weight,
  style: 'normal',
  original_file_url: `/fonts/golos-text-${weight}.woff2`,
  original_filename: `halden-text-${weight}.woff2`,
  mime_type: 'font/woff2',
}))

/** What five people did with the brand in the last weeks. */
const people = ['Freya Holm', 'Priya Raman', 'Maya Okafor', 'Aiko Maeda', 'Oskar Nyman']
const historyOf = (start: SampleStart) =>
  Array.from({ length: 40 }, (_, index) => {
    const by = people[(index * 3) % people.length]!
    const picture = pictures[(index * 7) % pictures.length]!
    const isOfKit = index % 9 === 4
    const thing = isOfKit ? kit : picture
    const details = isOfKit
      ? {
          name: kit.name,
          ...(index % 2 ? { changed: ['colors'], parts: ['Cobalt'] } : { changed: ['fonts'], parts: ['Golos Text'] }),
        }
      : { name: picture.name, type: picture.asset_class, folder_id: picture.folder_id, changed: ['data'] }
    return {
      id: sampleId(`Brand history ${index}`),
      workspace_id: halden,
      entity_type: isOfKit ? 'brand_kit' : 'asset',
      entity_id: thing.id,
      action: isOfKit || index % 3 ? 'updated' : 'created',
      actor_id: sampleId(by),
      details,
      created_at: start.at(-Math.floor(index / 2) - 1, index % 2 ? '09:10' : '14:35'),
    }
  })

const winter = { Night: '#1f2c4d', Plum: '#6f3b4f', Honey: '#d9a441', Frost: '#c6d2dd' }
const paletteFile = {
  id: sampleId('Palette Halden'),
  workspace_id: halden,
  name: 'Winter fair',
  asset_class: 'color_palette',
  data: { colors: Object.entries(winter).map(([name, hex]) => ({ name, hex })) },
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
  { name: 'Booth', kind: 'text', variable_key: 'booth', source_type: 'free_input' },
  {
    name: 'First name',
    kind: 'text',
    variable_key: 'first_name',
    source_type: 'user_profile',
    binding: { profile_field_id: 'first_name' },
  },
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
    binding: { scope: 'assets', asset_ids: [logo.id] },
  },
].map((row) => ({ ...row, id: sampleId(`Placeholder ${row.name}`), workspace_id: halden, state: 'active' }))

export default sample({
  rows: (start) => ({
    brand_kits: [kit, shopKit],
    brand_kit_visibility_groups: [{ brand_kit_id: shopKit.id, group_id: sampleId('Group Shop') }],
    brand_hub_folders: [
      ...pictureFolders.map((name, sort_order) => ({
        id: sampleId(`Brand folder ${name}`),
        workspace_id: halden,
        name,
        sort_order,
      })),
      {
        id: pressKit,
        workspace_id: halden,
        name: 'Press kit',
        description: 'Pictures for newspapers',
        asset_class: 'image',
      },
      { id: portraits, workspace_id: halden, name: 'Portraits', parent_id: pressKit, asset_class: 'image' },
    ],
    brand_folder_visibility_groups: [{ folder_id: pressKit, group_id: sampleId('Group Sales') }],
    brand_hub_assets: [
      logo,
      ...otherLogos,
      paletteFile,
      ...combinations,
      ...savedTexts,
      ...fonts,
      ...pictures,
      ...pressFiles.map(({ id, name, picture, key }, index) => ({
        id,
        workspace_id: halden,
        folder_id: index === 2 ? portraits : pressKit,
        name: `${name}, press`,
        asset_class: 'image',
        file_url: `/storage/v1/object/assets/${key}`,
        mime_type: 'image/svg+xml',
        file_size: drawingOf(picture).length,
        checksum: checksumOf(picture),
        data: { storageKey: key, original_name: `${name}.svg`, extension: 'svg', width: 400, height: 400 },
      })),
      ...recordings.map(({ id, name, ending, mime, kind, key, content }) => ({
        id,
        workspace_id: halden,
        name,
        asset_class: kind,
        file_url: `/storage/v1/object/public/brand-assets/${key}`,
        mime_type: mime,
        file_size: content.length,
        data: { original_name: `${name}.${ending}`, extension: ending },
      })),
    ],
    font_families: [family],
    font_variants: weights,
    brand_hub_audit_log: historyOf(start),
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
  files: () => [
    ...files.map(([name, , by, picture]) => ({
      bucket: 'brand-assets',
      name: keyOf(name),
      type: 'image/svg+xml',
      content: drawingOf(picture),
      by: sampleId(by),
    })),
    ...pressFiles.map(({ key, picture }) => ({
      bucket: 'assets',
      name: key,
      type: 'image/svg+xml',
      content: drawingOf(picture),
      by: sampleId('Priya Raman'),
    })),
    ...recordings.map(({ key, mime, content }) => ({
      bucket: 'brand-assets',
      name: key,
      type: mime,
      content,
      by: sampleId('Freya Holm'),
    })),
  ],
})
