import { asText } from '~/packages/core/files/csvText'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export const networks = ['Google Ads', 'Meta', 'TikTok', 'LinkedIn', 'YouTube']

/** What is heard; the renderer speaks the text and makes music and sounds from their descriptions. */
export type AudioSettings = {
  enabled: boolean
  voiceover_script: string
  voice_id: string
  music_enabled: boolean
  music_prompt: string
  music_duration: number
  sfx_enabled: boolean
  sfx_prompt: string
  sfx_duration: number
}

export const emptyAudio: AudioSettings = {
  enabled: false,
  voiceover_script: '',
  voice_id: 'default',
  music_enabled: false,
  music_prompt: '',
  music_duration: 15,
  sfx_enabled: false,
  sfx_prompt: '',
  sfx_duration: 3,
}

/** Sizes of the picture: upright, square, wide. */
export const resolutions = ['1080x1920', '1080x1080', '1920x1080'] as const

export type VideoForm = {
  name: string
  description: string
  compositionId: string | null
  keywords: string[]
  platforms: string[]
  variantsPerKeyword: number
  inputProps: Record<string, Json>
  audioSettings: AudioSettings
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
  audioSettings: emptyAudio,
  renderSettings: { resolution: resolutions[0], fps: 30 },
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

/** The texts of a film, each of which can be another one in these videos. */
export function textsOfFilm(film: Json | undefined): { id: string; text: string }[] {
  const { tracks } = jsonObject(film)
  const clips = Array.isArray(tracks) ? tracks.flatMap((track) => jsonObject(track).clips ?? []) : []
  return clips.flatMap((clip) => {
    const { id, type, text } = jsonObject(clip)
    return type === 'text' && jsonText(id) && jsonText(text).trim() ? { id: jsonText(id), text: jsonText(text) } : []
  })
}

/** Words stay in their cell. */
const cell = (text: string) => asText(text.replace(/\s+/g, ' '))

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
    .map((cells) => `${cells.map((text) => cell(text ?? '')).join('\t')}\n`)
    .join('')
