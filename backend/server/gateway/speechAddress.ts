/** There speech is written down while it is spoken. */
export const liveSpeechPath = '/v1/stt/live'

/** What a client may wish for. Each client has an order of its own, so they are read by name. */
const wishes = [
  'model',
  'language_code',
  'diarize',
  'include_timestamps',
  'commit_strategy',
  'estimated_duration_seconds',
  'audio_format',
]

/** The same place at the AI provider, without what says who asks. */
export function speechAddress(provider: string, asked: URLSearchParams): string {
  const query = new URLSearchParams()
  for (const name of wishes) {
    const value = asked.get(name)
    if (value) query.set(name, value)
  }
  // Else nothing that was said is ever final.
  if (!query.has('commit_strategy')) query.set('commit_strategy', 'vad')
  return `${provider.replace(/\/$/, '').replace(/^http/, 'ws')}${liveSpeechPath}?${query}`
}

/** What a minute of speech takes at most on its way, as text within a message. */
export function bytesInMinute(asked: URLSearchParams): number {
  const [, kind, rate] = /^(pcm|ulaw)_(\d+)$/.exec(asked.get('audio_format') ?? '') ?? []
  const samples = Math.min(Math.max(Number(rate ?? 16_000), 8000), 48_000) * 60
  return samples * (kind === 'ulaw' ? 1 : 2) * 1.5
}
