import features from 'virtual:features/projects'

const offers = features.flatMap(({ projects = [] }) => projects)

/** What can be done with projects of a kind without their editor. */
export const projectOffer = (kind: string) => offers.find(({ kinds }) => kinds.includes(kind))
