/** "96.25h" */
export const writeHours = (hours: number, language: string): string =>
  hours.toLocaleString(language, { style: 'unit', unit: 'hour', unitDisplay: 'narrow' })
