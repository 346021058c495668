/** What becomes of something that a customer has agreed to buy: how the reader of contracts sorts products. */
export const productLifecycles = ['recurring', 'one_time', 'trial'] as const
export type ProductLifecycle = (typeof productLifecycles)[number]
