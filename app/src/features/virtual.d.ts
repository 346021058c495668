/** What `tools/featureOffers.ts` makes of all `feature.tsx`. */
declare module 'virtual:features/panels' {
  const panels: Partial<
    Record<
      import('~/shared/nav/places').SectionId,
      () => Promise<{ default: import('~/shared/nav/feature').Feature[] }>
    >
  >
  export default panels
}
declare module 'virtual:features/*' {
  const features: import('~/shared/nav/feature').Feature[]
  export default features
}
