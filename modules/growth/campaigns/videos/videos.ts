import type { Json } from '~/packages/db/database.types'

export const networks = ['Google Ads', 'Meta', 'TikTok', 'LinkedIn', 'YouTube']

export type VideoForm = {
  name: string
  description: string
  compositionId: string | null
  keywords: string[]
  platforms: string[]
  variantsPerKeyword: number
  inputProps: Record<string, Json>
  audioSettings: { enabled: boolean; voiceover_script: string; music_enabled: boolean; music_prompt: string }
  renderSettings: { resolution: string; fps: number }
}

export const emptyVideoForm: VideoForm = {
  name: '',
  description: '',
  compositionId: null,
  keywords: [],
  platforms: ['all'],
  variantsPerKeyword: 1,
  inputProps: {},
  audioSettings: { enabled: false, voiceover_script: '', music_enabled: false, music_prompt: '' },
  renderSettings: { resolution: '1080x1920', fps: 30 },
}

/** How many videos a form asks for. A keyword that stands there twice makes one. */
export function videoCount({ keywords, platforms, variantsPerKeyword }: VideoForm): number {
  const own = new Set(keywords.map((keyword) => keyword.trim().toLowerCase()).filter(Boolean))
  return own.size * (platforms.includes('all') ? networks.length : platforms.length) * variantsPerKeyword
}

/** What the database keeps of a form. */
export const campaignRow = (id: string, form: VideoForm) => ({
  id,
  name: form.name,
  ...(form.description && { description: form.description }),
  ...(form.compositionId && { composition_id: form.compositionId }),
  keywords: form.keywords,
  target_platforms: form.platforms,
  variants_per_keyword: form.variantsPerKeyword,
  input_props_template: {
    ...form.inputProps,
    ...(form.audioSettings.enabled && { _audioSettings: { ...form.audioSettings, generate_voiceover: true } }),
    _renderSettings: form.renderSettings,
  },
})

type Finished = {
  keyword: string | null
  target_platform: string | null
  variant_label: string | null
  output_url: string | null
}

/** The addresses of finished videos, as a table with tabs. */
export const videoUrlsTsv = (jobs: Finished[]): string =>
  [
    ['Keyword', 'Platform', 'Variant', 'URL'],
    ...jobs
      .filter(({ output_url }) => output_url)
      .map((job) => [job.keyword || 'video', job.target_platform ?? '', job.variant_label || 'v1', job.output_url]),
  ]
    .map((cells) => cells.join('\t'))
    .join('\n')
