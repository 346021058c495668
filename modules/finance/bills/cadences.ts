import { text, type Text } from '~/packages/core/text'

const cadences: Record<string, Text> = {
  weekly: text('bills:cadence.weekly', 'Every week'),
  monthly: text('bills:cadence.monthly', 'Every month'),
  quarterly: text('bills:cadence.quarterly', 'Every quarter'),
  yearly: text('bills:cadence.yearly', 'Every year'),
}

/** What is none of these comes every month. */
export const cadenceText = (cadence: unknown): Text =>
  cadences[typeof cadence === 'string' ? cadence : ''] ?? cadences.monthly!
