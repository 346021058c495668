/*
 * Renders the part of the agent form with the name, the description, the role and, for table
 * bookings, a venue. It keeps no state of its own: each control is bound through the form's
 * `field`, so edits land in the form that the parent passes in.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { type AgentFormState, agentRoles } from './voiceAgent'
import { useVenueChoices } from './voiceAgentsData'

/** What an agent is called, and what it is there for. */
export function AgentBasics({ form: { values, field } }: { form: AgentFormState }) {
  const { t } = useTranslation('comms')
  // The venue list is empty until it has loaded. A venue picked here is not cleared when the role
  // changes and its control disappears; agentConfig stores null for it instead.
  const { data: venues = [] } = useVenueChoices()
  return (
    <>
      <TextField {...field('name')} required label={t('voiceAgent.name', 'Name')} />
      <TextField {...field('description')} label={t('voiceAgent.description', 'Description')} />
      <Select
        {...field('agent_role')}
        label={t('voiceAgent.role', 'What it is there for')}
        options={agentRoles.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
      />
      {values.agent_role === 'reservations' && (
        <Select
          {...field('reservation_venue_id')}
          label={t('voiceAgent.venue', 'Venue whose tables it books')}
          options={venues.map(({ id, name }) => ({ value: id, label: name }))}
        />
      )}
    </>
  )
}
