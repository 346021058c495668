/** The address of a proposal in its editor. */
export const proposalAddress = (id: string) => `/customers/proposals/${id}`
