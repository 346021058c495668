import { brandThemeVariables } from './brandTheme'

function rule(selector: string, primary: string, isDark: boolean): string {
  const variables = brandThemeVariables({ auto_accessibility: true, colors: { primary } }, isDark)
  const lines = Object.entries(variables).map(([name, value]) => `${name}:${value}`)
  return lines.length > 0 ? `${selector}{${lines.join(';')}}` : ''
}

/** Styles by which a page wears the colour of a workspace. What frames it is dark in both themes. */
export const brandRules = (primary: string): string =>
  rule('html:root', primary, false) + rule('html.dark,html .on-ink', primary, true)
