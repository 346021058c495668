/** Whether an address asks for the onboarding of a brand or a preset, in place of the usual pages. */
export const asksForFlow = (query: URLSearchParams): boolean => query.get('onboarding') === 'v2'
