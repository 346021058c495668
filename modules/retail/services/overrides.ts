/*
 * Holds the words for each override action with the reasons a person can choose for it, and turns
 * a given reason back into words. A reason travels as a plain string, either a key from one of
 * these lists or free text. writeReason tells the two apart by looking the string up in all the
 * lists merged.
 */
import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

export type OverrideActionName = 'comp' | 'void' | 'price_override' | 'open_drawer'

/** What the dialog hands over once it is allowed. */
export type OverrideAction =
  | { action: 'comp'; amount: number; reason: string }
  | { action: 'void'; reason: string }
  | { action: 'price_override'; newPrice: number; reason: string }
  | { action: 'open_drawer' }

type Reasons = { [value: string]: Text }

/**
 * The Record type asks for an entry for each action name, so a name added to the union does not
 * compile until it has a label here.
 */
export const overrideWords: Record<OverrideActionName, { label: Text; reasons: Reasons }> = {
  comp: {
    label: text('retail:override.comp', 'Give for free'),
    reasons: {
      complaint: text('retail:reason.complaint', 'Complaint'),
      long_wait: text('retail:reason.wait', 'Long wait'),
      staff_meal: text('retail:reason.staff', 'Staff meal'),
      goodwill: text('retail:reason.goodwill', 'Goodwill'),
    },
  },
  void: {
    label: text('retail:override.void', 'Void order'),
    reasons: {
      entered_wrong: text('retail:reason.wrong', 'Entered by mistake'),
      customer_left: text('retail:reason.gone', 'The customer left'),
      not_available: text('retail:reason.missing', 'Not available'),
    },
  },
  price_override: {
    label: text('retail:override.price', 'New price'),
    reasons: {
      damaged: text('retail:reason.damaged', 'Damaged'),
      wrong_price: text('retail:reason.price', 'Marked with another price'),
      agreed: text('retail:reason.agreed', 'Agreed with the customer'),
    },
  },
  open_drawer: { label: text('retail:override.drawer', 'Open drawer'), reasons: {} },
}

/**
 * Merged because a reason reaches writeReason without its action. If two actions shared a key, the
 * text of the later one would show for both.
 */
const reasons: Reasons = Object.assign({}, ...Object.values(overrideWords).map((one) => one.reasons))

/** Why something was allowed or undone: as it was chosen, or in the words that somebody typed. */
export const writeReason = (reason: string | null, t: Translate): string => {
  // Typed words can match a name that objects inherit, such as "constructor"; the own-property
  // check keeps them as text.
  const known = reason !== null && Object.hasOwn(reasons, reason) ? reasons[reason] : undefined
  return known ? t(known.key, known.english) : (reason ?? '')
}
