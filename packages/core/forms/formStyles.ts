import type { CSSProperties } from 'react'
import { fontFamiliesOf, fontStack } from '~/packages/core/documents/webFonts'
import type { FormStyling } from '~/packages/core/forms/contactForm'

export const shadowPresets: Record<string, string> = {
  none: 'none',
  soft: '0 1px 3px rgb(15 23 42 / 0.1)',
  medium: '0 4px 16px rgb(15 23 42 / 0.12)',
  strong: '0 16px 48px rgb(15 23 42 / 0.2)',
}

export const containerWidths: Record<string, string> = { small: '480px', medium: '640px', large: '800px', full: '100%' }

/** A value that can only be a length, a colour or a word: one that fetches something, or ends the rule, is left out. */
const valueOf = (styling: FormStyling, name: string): string | undefined => {
  const value = styling[name]?.trim()
  return value && !/[;{}<>\\]|url\s*\(|expression|@import/i.test(value) ? value : undefined
}

const edgeOf = (styling: FormStyling, name: 'wrapper' | 'container', radius: string): CSSProperties => {
  const [borderColor, borderWidth] = [valueOf(styling, `${name}BorderColor`), valueOf(styling, `${name}BorderWidth`)]
  return {
    borderColor,
    borderWidth,
    borderStyle: (borderColor ?? borderWidth) && 'solid',
    borderRadius: valueOf(styling, radius),
    boxShadow: shadowPresets[styling[`${name}Shadow`] ?? ''],
  }
}

/** What stands around the whole form. */
export function buildWrapperStyle(styling: FormStyling): CSSProperties {
  const alignment = styling.wrapperAlignment ?? 'center'
  return {
    display: 'inline-block',
    width: '100%',
    boxSizing: 'border-box',
    textAlign: 'start',
    maxWidth: valueOf(styling, 'wrapperMaxWidth'),
    marginLeft: alignment === 'left' ? undefined : 'auto',
    marginRight: alignment === 'right' ? undefined : 'auto',
    ...edgeOf(styling, 'wrapper', 'wrapperBorderRadius'),
  }
}

/** What the fields lie on. */
export function buildContainerStyle(styling: FormStyling): CSSProperties {
  const alignment = styling.containerAlignment ?? 'center'
  const font = valueOf(styling, 'fontFamily')
  const families = font && font !== '__inherit__' ? fontFamiliesOf(font) : undefined
  const width = styling.containerWidth
  return {
    width: '100%',
    boxSizing: 'border-box',
    backgroundColor: valueOf(styling, 'backgroundColor'),
    color: valueOf(styling, 'textColor'),
    fontFamily: families && fontStack(families),
    fontSize: valueOf(styling, 'baseFontSize'),
    padding: valueOf(styling, 'containerPadding') ?? valueOf(styling, 'padding'),
    maxWidth: width ? (containerWidths[width] ?? valueOf(styling, 'containerWidth')) : undefined,
    marginLeft: alignment === 'left' ? undefined : 'auto',
    marginRight: alignment === 'right' ? undefined : 'auto',
    ...edgeOf(styling, 'container', 'borderRadius'),
  }
}

const variables: Record<string, string> = {
  '--af-field-bg': 'fieldBgColor',
  '--af-field-text': 'fieldTextColor',
  '--af-field-border': 'fieldBorderColor',
  '--af-field-border-width': 'fieldBorderWidth',
  '--af-field-border-style': 'fieldBorderStyle',
  '--af-field-border-radius': 'fieldBorderRadius',
  '--af-label-color': 'labelColor',
  '--af-label-size': 'labelFontSize',
  '--af-label-weight': 'labelFontWeight',
  '--af-label-spacing': 'labelSpacing',
  '--af-placeholder-color': 'placeholderColor',
  '--af-helper-color': 'helperTextColor',
  '--af-required-color': 'requiredColor',
  '--af-error-color': 'errorColor',
  '--af-focus-ring': 'focusRingColor',
  '--af-link-color': 'linkColor',
  '--af-button-text': 'buttonTextColor',
  '--af-button-hover': 'buttonHoverColor',
  '--af-button-disabled': 'buttonDisabledColor',
  '--af-button-radius': 'buttonBorderRadius',
  '--af-button-size': 'buttonFontSize',
  '--af-button-weight': 'buttonFontWeight',
  '--af-section-spacing': 'sectionSpacing',
}

/** What `form.css` draws the fields with. Browsers of phones zoom into text below 16 pixels. */
export function buildFieldCssVariables(styling: FormStyling): Record<string, string> {
  const set = Object.entries(variables).flatMap(([variable, name]) => {
    const value = valueOf(styling, name)
    return value ? [[variable, value]] : []
  })
  return {
    ...Object.fromEntries(set),
    '--af-input-size': `max(16px, ${valueOf(styling, 'inputFontSize') ?? '16px'})`,
    '--af-field-gap': valueOf(styling, 'fieldGap') ?? '16px',
  }
}
