/*
 * Chooses the one card that offers AI setup or an update of it. Stored JSON is first narrowed to
 * three optional fields, and the two status fields then select the card through early returns.
 * Whatever no test recognises, an empty state included, falls through to the invitation to begin.
 */
import { text, type Text } from '~/packages/core/text'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'

export type SetupState = { documentSetupStatus?: string; aiTrainedStatus?: string; lastSetupData?: JsonObject }

export type SetupCard = {
  title: Text
  description: Text
  detail: Text
  icon: 'refresh' | 'brain-refresh' | 'brain'
  badge?: Text
  lastUpdated?: string
  path: string
  previousSetupData?: JsonObject
}

/**
 * Falsy setup data becomes undefined instead of going through jsonObject, so a missing earlier
 * setup is not turned into an object.
 */
export const setupStateOf = (stored: JsonObject): SetupState => ({
  documentSetupStatus: jsonText(stored.documentSetupStatus),
  aiTrainedStatus: jsonText(stored.aiTrainedStatus),
  lastSetupData: stored.lastSetupData ? jsonObject(stored.lastSetupData) : undefined,
})

const [first, again] = ['/knowledge/complete-setup', '/knowledge/update-setup']

/** What to offer: setting the AI up, or telling it what has changed. */
export function setupStatusCard({ documentSetupStatus, aiTrainedStatus, lastSetupData }: SetupState): SetupCard {
  // Spread into the two update cards only. The other two lead to the first setup and carry neither
  // a date nor earlier data.
  const earlier = { path: again, lastUpdated: jsonText(lastSetupData?.lastUpdated), previousSetupData: lastSetupData }
  if (documentSetupStatus === 'complete-setup') {
    return {
      title: text('profile:card.update', 'Update Setup'),
      description: text('profile:card.updateText', 'Update company info and retrain AI Brain'),
      detail: text('profile:card.updateTime', '~5 min update'),
      icon: 'refresh',
      ...earlier,
    }
  }
  if (documentSetupStatus === 'quick-pack' && aiTrainedStatus === 'trained') {
    return {
      title: text('profile:card.retrain', 'Update Your AI'),
      description: text('profile:card.retrainText', 'Update company info and retrain AI'),
      detail: text('profile:card.retrainTime', '~3 min update'),
      icon: 'brain-refresh',
      ...earlier,
    }
  }
  // The training status must be absent here. A quick pack with another status, say 'pending',
  // matches neither this test nor the one above and gets the last card.
  if (documentSetupStatus === 'quick-pack' && !aiTrainedStatus) {
    return {
      title: text('profile:card.train', 'Train Your AI'),
      description: text('profile:card.trainText', 'Add business info so AI understands your company'),
      detail: text('profile:card.trainTime', '~7 min setup'),
      icon: 'brain',
      badge: text('profile:card.trainNew', '⭐ New: You can now train AI'),
      path: first,
    }
  }
  return {
    title: text('profile:card.begin', 'Complete Setup with AI Brain'),
    description: text('profile:card.beginText', 'Answer 7 questions, get documents + AI trained'),
    detail: text('profile:card.beginTime', '~10 min setup'),
    icon: 'brain',
    path: first,
  }
}
