import { halden, sample, sampleId } from '~/backend/server/samples/sample'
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
}

export default sample({ rows: () => ({ brand_kits: [kit] }) })
