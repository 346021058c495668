/** Whether an address asks for the onboarding of a brand or a preset, in place of the usual pages. */
export const asksForFlow = (query: URLSearchParams): boolean => query.get('onboarding') === 'v2'

/** Whether it only shows what a page of that says: also to whoever is signed in. */
export const isFlowPreview = (query: URLSearchParams): boolean => asksForFlow(query) && query.get('preview') === '1'
