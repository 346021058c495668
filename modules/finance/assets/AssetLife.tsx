/*
 * Loads the events of one asset and draws them as a timeline. `useLifeSentence` returns a function
 * that turns an event into a translated sentence, and `AssetLife` applies it to each event along
 * with an icon and a tone. Where the metadata names a ledger entry, a link to it is added. Event
 * kinds that are not known here still appear, with a plain look and their own description.
 */
import { colon } from '~/packages/core/languages/colon'
import { arrow } from '~/packages/core/languages/arrow'
import { useQuery } from '@tanstack/react-query'
import { Ban, CircleDot, HandCoins, Plus, UserMinus, UserPlus, Wrench, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PageSection } from '~/modules/finance/services/PageSection'
import { entryAddress } from '~/modules/finance/services/postings'
import { jsonObject } from '~/packages/db/jsonObject'
import { writeMoney } from '~/shared/ui/money'
import { TextLink } from '~/shared/ui/TextLink'
import { QueryView } from '~/shared/ui/QueryView'
import { Timeline } from '~/shared/ui/Timeline'
import type { Tone } from '~/shared/ui/tones'
import { assetState, assetStates } from './assets'
import { lifecycleQuery, type Asset, type LifeEvent } from './assetsData'

/**
 * Kinds missing here, `status_changed` among them, get the neutral dot set where the items are
 * built.
 */
const looks: Record<string, { icon: LucideIcon; tone: Tone }> = {
  created: { icon: Plus, tone: 'green' },
  assigned: { icon: UserPlus, tone: 'blue' },
  unassigned: { icon: UserMinus, tone: 'neutral' },
  maintenance: { icon: Wrench, tone: 'amber' },
  disposed: { icon: Ban, tone: 'neutral' },
  sold: { icon: HandCoins, tone: 'amber' },
}

/** Everything that happened to an asset, the newest first. */
export function AssetLife({ asset }: { asset: Asset }) {
  const { t } = useTranslation('equipment')
  // Amounts of past events are written in the currency the asset has now, as the sentence takes
  // none from the event.
  const sentence = useLifeSentence(asset.currency ?? 'USD')
  // Events keep the order in which the query delivers them; nothing is sorted here.
  return (
    <PageSection title={t('history', 'History')}>
      <QueryView
        size="panel"
        query={useQuery(lifecycleQuery(asset.id))}
        errorTitle={t('historyFailed', 'The history could not be loaded')}
      >
        {(events) => (
          <Timeline
            items={events.map((event) => {
              // Metadata is free-form JSON, so the entry id is used for a link only after it
              // proves to be a string.
              const { journal_entry_id } = jsonObject(event.metadata)
              return {
                id: event.id,
                at: event.created_at,
                ...(looks[event.event_type] ?? { icon: CircleDot, tone: 'neutral' }),
                sentence: sentence(event),
                text: typeof journal_entry_id === 'string' && (
                  <TextLink to={entryAddress(journal_entry_id)}>{t('entry', 'Entry in the ledger')}</TextLink>
                ),
              }
            })}
          />
        )}
      </QueryView>
    </PageSection>
  )
}

/** What happened, in the words of the person who reads. */
function useLifeSentence(currency: string) {
  const { t, i18n } = useTranslation('equipment')
  return ({ event_type, description, old_value, new_value, metadata }: LifeEvent): string => {
    // Amounts arrive as text or as JSON values: "1200" becomes 1200, and a missing one is written
    // as 0.
    const money = (value: unknown) => writeMoney(Number(value ?? 0), currency, i18n.language)
    const facts = jsonObject(metadata)
    // Turns a stored status into its translated label. One that `assetState` does not recognise is
    // shown as it was stored, and null becomes an empty string, so old events stay readable.
    const stateOf = (status: string | null) => {
      const state = assetState(status ?? '')
      return state ? t(assetStates[state].label.key, assetStates[state].label.english) : (status ?? '')
    }
    switch (event_type) {
      case 'created':
        return t('happened.created', 'Registered')
      case 'assigned':
        return t('happened.assigned', 'Given to {{name}}', { name: new_value })
      case 'unassigned':
        return t('happened.unassigned', 'Taken back from {{name}}', { name: old_value })
      case 'maintenance':
        // `||` rather than `??`, so that an empty description also gives way to the type.
        return t('happened.maintenance', 'Maintenance: {{what}}, {{cost}}', {
          what: facts.description || facts.type,
          cost: money(facts.cost),
        })
      case 'sold':
        return t('happened.sold', 'Sold for {{amount}}', { amount: money(new_value) })
      case 'disposed':
        return t('happened.disposed', 'Disposed of for {{amount}}', { amount: money(new_value) })
      case 'status_changed': {
        // Old and new status are translated separately and then set around the arrow, which is
        // passed in as a value and so is not part of the translated text.
        const change = t('happened.status', '{{before}} {{arrow}} {{after}}', {
          arrow: arrow(),
          before: stateOf(old_value),
          after: stateOf(new_value),
        })
        // With the note "Screen cracked" the sentence is the change, the separator from `colon()`,
        // then the note. Without a text note the change stands alone.
        return typeof facts.notes === 'string' ? `${change}${colon()}${facts.notes}` : change
      }
      default:
        // An unlisted kind uses the event's description, or its bare type when that is missing, so
        // the function returns a text for each event.
        return description ?? event_type
    }
  }
}
