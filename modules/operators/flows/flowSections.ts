/*
 * Describes which texts of a flow can be edited, as sections of fields for a screen and a group of
 * people, and changes definitions accordingly. The section builders take the storage keys from the
 * copy key functions and add labels, shipped texts and the state of the screen that shows each
 * text. The groups at the end of the builders are what the editor lists. The functions after them
 * return new values and leave their input as it was, so a draft can be compared with what is
 * stored.
 */
import { confirmCopyKeys, transitionCopyKeys, verifyCopyKeys } from '~/modules/auth/services/flows/flowCopyKeys'
import type { FlowDefinition, FlowVariant } from '~/modules/auth/services/flows/flowDefinition'
import { text, type Text } from '~/packages/core/text'

export type CopyField = {
  /** Under which the flow keeps the text. */
  key: string
  labelKey: string
  /** May name the number of its state, from 1 on. */
  label: string
  multiline: boolean
  /** The names of the placeholders that the text may use. */
  interpolations?: string[]
  /** What everybody reads without a text of the flow. */
  shipped?: Text | string
  /** The state of the screen that shows it: a phase, or 1 for what follows once it worked. */
  state: number
}

export type EditorSection = {
  /**
   * Made of screen and variant, such as "confirm-signup", and so unique across the groups. The
   * lists use it to mark and find the open section.
   */
  id: string
  screen: 'transition' | 'verify' | 'confirm'
  variant: FlowVariant
  labelKey: string
  label: string
  fields: CopyField[]
}

/**
 * The number of each phase, its name and its text. The numbers start at 1 because the copy keys
 * count that way.
 */
const phases = [
  [
    1,
    text('onboarding:phase.session', 'Your sign-in'),
    text('onboarding:phase.sessionText', 'You will own the workspace'),
  ],
  [
    2,
    text('onboarding:phase.workspace', 'The workspace'),
    text('onboarding:phase.workspaceText', 'With its apps and first folders'),
  ],
  [3, text('onboarding:phase.open', 'Opening it'), text('onboarding:phase.openText', 'You start on its Home')],
] as const

/**
 * Splits a text into the two label properties of a field, so that it can be spread into one.
 */
const named = (name: Text) => ({ labelKey: name.key, label: name.english })

export function transitionSection(variant: FlowVariant): EditorSection {
  const fields = phases.flatMap(([phase, title, subtitle]): CopyField[] => {
    const keys = transitionCopyKeys(variant, phase)
    // States count from 0 and phases from 1, so phase 3 is shown by state 2.
    const state = phase - 1
    return [
      {
        key: keys.eyebrow,
        ...named(text('flows:field.eyebrow', 'Line during step {{number}}')),
        multiline: false,
        state,
      },
      {
        key: keys.title,
        ...named(text('flows:field.title', 'Name of step {{number}}')),
        multiline: false,
        shipped: title,
        state,
      },
      {
        key: keys.subtitle,
        ...named(text('flows:field.subtitle', 'Text of step {{number}}')),
        multiline: true,
        shipped: subtitle,
        state,
      },
    ]
  })
  // Holds nine fields, three for each phase. The eyebrow fields have no shipped text.
  return {
    id: `transition-${variant}`,
    screen: 'transition',
    variant,
    labelKey: 'presetFlow.sections.transition',
    label: 'Transition screen',
    fields,
  }
}

export function verifySection(variant: FlowVariant): EditorSection {
  // The keys depend on the variant, so people who sign up and people with a creator pass can read
  // different words. The labels and shipped texts are the same for both.
  const keys = verifyCopyKeys(variant)
  return {
    id: `verify-${variant}`,
    screen: 'verify',
    variant,
    labelKey: 'presetFlow.sections.verify',
    label: 'Verify email screen',
    fields: [
      {
        key: keys.headline,
        ...named(text('flows:field.headline', 'Headline')),
        multiline: false,
        shipped: text('signup:checkEmailVerify', 'Check your email to verify your account'),
        state: 0,
      },
      {
        key: keys.subcopy,
        ...named(text('flows:field.text', 'Text')),
        multiline: true,
        interpolations: ['email'],
        shipped: text(
          'signup:verificationSent',
          'We sent a link to {{email}}. Open it, and this page continues by itself.',
        ),
        state: 0,
      },
      {
        key: keys.resend,
        ...named(text('flows:field.resend', 'Button for another email')),
        multiline: false,
        shipped: text('login:link.again', 'Send it again'),
        state: 0,
      },
    ],
  }
}

/**
 * Builds two fields for state 0, while the link is being processed, and two for state 1, after it
 * worked. The shipped headline of state 0 depends on the variant: login gets the sign-in title,
 * the others are asked to confirm their address.
 */
export function confirmSection(variant: FlowVariant): EditorSection {
  const keys = confirmCopyKeys(variant)
  // One array shared by all four fields, so it must not be changed through any of them.
  const interpolations = ['email', 'brand']
  return {
    id: `confirm-${variant}`,
    screen: 'confirm',
    variant,
    labelKey: 'presetFlow.sections.confirm',
    label: 'Confirm / link processing screen',
    fields: [
      {
        key: keys.loadingHeadline,
        ...named(text('flows:field.headline', 'Headline')),
        multiline: false,
        interpolations,
        shipped:
          variant === 'login'
            ? text('login:signIn.title', 'Sign in to {{brand}}')
            : text('login:confirm.address', 'Confirm your address'),
        state: 0,
      },
      {
        key: keys.loadingSubcopy,
        ...named(text('flows:field.text', 'Text')),
        multiline: true,
        interpolations,
        shipped: '{{email}}',
        state: 0,
      },
      {
        key: keys.successHeadline,
        ...named(text('flows:field.headlineAfter', 'Headline when it worked')),
        multiline: false,
        interpolations,
        shipped: text('login:confirm.done', 'You are signed in'),
        state: 1,
      },
      {
        key: keys.successSubcopy,
        ...named(text('flows:field.textAfter', 'Text when it worked')),
        multiline: true,
        interpolations,
        state: 1,
      },
    ],
  }
}

/** The screens by the people who see them. Whoever signs in has an address and a workspace already. */
export const sectionGroups: { variant: FlowVariant; name: Text; sections: EditorSection[] }[] = [
  {
    variant: 'signup',
    name: text('flows:variant.signup', 'People who sign up'),
    sections: [verifySection('signup'), confirmSection('signup'), transitionSection('signup')],
  },
  { variant: 'login', name: text('flows:variant.login', 'People who log in'), sections: [confirmSection('login')] },
  {
    variant: 'creator-pass',
    name: text('flows:variant.creatorPass', 'People with a creator pass'),
    sections: [verifySection('creator-pass'), confirmSection('creator-pass'), transitionSection('creator-pass')],
  },
]

/** The definition with another text; an empty one gives way to what everybody reads. */
export function withText(definition: FlowDefinition, key: string, typed: string): FlowDefinition {
  // Takes the old text of this key out, so that others holds the remaining texts and
  // definition.copy itself is not touched.
  const { [key]: _before, ...others } = definition.copy ?? {}
  // Only an empty string removes the text. A single space counts as typed and is kept.
  const copy = typed ? { ...others, [key]: typed } : others
  // An empty copy object becomes undefined. From { a: 'Hello' }, emptying a leaves no texts, and
  // the definition then reads like one that never had any.
  return { ...definition, copy: Object.keys(copy).length > 0 ? copy : undefined }
}

/**
 * Counts the fields of this section that have a text in the flow. Texts for other sections are not
 * counted, and a definition without copy gives 0.
 */
export const changedTexts = ({ copy = {} }: FlowDefinition, { fields }: EditorSection): number =>
  fields.filter(({ key }) => copy[key]).length

/** Puts one of a list in or out; all of them are the same as no list. */
export function withToggled<Id extends string>(list: Id[] | undefined, id: Id, all: readonly Id[]): Id[] | undefined {
  // Walks through all, so the result keeps that order and drops ids that are not in it. For the
  // toggled id, no list means it was in, so it goes out; the others stay as they were. With all as
  // verify and confirm, no list and verify give ['confirm'].
  const next = all.filter((one) => (one === id ? list && !list.includes(id) : (list?.includes(one) ?? true)))
  // Comparing lengths is enough, because next is filtered from all. An empty result stays an empty
  // list and means none.
  return next.length === all.length ? undefined : next
}
