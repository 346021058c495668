import { brandThemeVariables } from '~/packages/core/brand/brandTheme'
import type { FeedbackConfig } from './feedbackConfig'

/** The colour that the workspace gave to the form, as variables for its buttons; nothing without one. */
export const accentOf = ({ theme }: FeedbackConfig) =>
  theme?.primaryColor ? brandThemeVariables({ colors: { primary: theme.primaryColor } }) : undefined
