/*
 * Translates between a stored voice agent and the flat values that its form edits. `agentForm`
 * reads name and description from the row and the rest from its loosely typed JSON config, filling
 * gaps with defaults. `agentConfig` goes the other way: it trims the name, drops a venue that the
 * role does not use and puts the main language first without repeating it.
 */
import { text, type Text } from '~/packages/core/text'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { useForm } from '~/shared/records/useForm'
import type { VoiceAgent } from './voiceAgentsData'

/** What an agent is there for. */
export const agentRoles: { value: string; label: Text }[] = [
  { value: 'receptionist', label: text('comms:voiceAgent.receptionist', 'Reception') },
  { value: 'support', label: text('comms:voiceAgent.support', 'Customer service') },
  { value: 'sales', label: text('comms:voiceAgent.sales', 'Sales') },
  { value: 'reservations', label: text('comms:voiceAgent.reservations', 'Table bookings') },
]

/**
 * Tests the type rather than truthiness, so a slider set to 0 is kept: `share(0, 0.5)` gives 0,
 * while a missing value gives 0.5.
 */
const share = (value: unknown, usual: number) => (typeof value === 'number' ? value : usual)

/** What the form of an agent begins with. */
export function agentForm(agent: VoiceAgent | undefined, language: string) {
  const config = jsonObject(agent?.config)
  // Entries that are not text are dropped. The stored list also holds the main language, and
  // agentConfig sorts that out: with ['de', 'en'] loaded and the main language changed to 'fr', it
  // stores ['fr', 'de', 'en'].
  const languages = Array.isArray(config.languages) ? config.languages.filter((code) => typeof code === 'string') : []
  return {
    name: agent?.name ?? '',
    description: agent?.description ?? '',
    agent_role: jsonText(config.agent_role) || 'receptionist',
    reservation_venue_id: jsonText(config.reservation_venue_id) || null,
    voice_id: jsonText(config.voice_id) || null,
    language: jsonText(config.language) || language,
    languages,
    first_message: jsonText(config.first_message),
    agent_personality: jsonText(config.agent_personality),
    stability: share(config.stability, 0.5),
    similarity_boost: share(config.similarity_boost, 0.75),
    confidence_threshold: share(config.confidence_threshold, 0.6),
  }
}
/**
 * Derived from what `agentForm` returns, so a field added there also reaches the form's type and
 * the input of `agentConfig`.
 */
export type AgentForm = ReturnType<typeof agentForm>
export type AgentFormState = ReturnType<typeof useForm<AgentForm>>

/** As it is stored: the main language first, then the others that were chosen. */
export const agentConfig = ({ agent_role, reservation_venue_id, ...form }: AgentForm) => ({
  ...form,
  name: form.name.trim(),
  ...(agent_role && { agent_role }),
  reservation_venue_id: agent_role === 'reservations' ? reservation_venue_id : null,
  languages: [form.language, ...form.languages.filter((code) => code && code !== form.language)],
})
