type ForBrands = { availableForBrands?: string[] }

const isFor = ({ availableForBrands }: ForBrands, brand: string) =>
  !availableForBrands || availableForBrands.some((slug) => slug.toLowerCase() === brand.toLowerCase())

/** The services that a brand offers to its people; without a brand all. */
export const providersForBrand = <Service extends ForBrands>(
  services: Map<string, Service>,
  brand?: string | null,
): Map<string, Service> => (brand ? new Map([...services].filter(([, service]) => isFor(service, brand))) : services)

/** Whether a brand offers a service. One that nobody knows is held back by nothing. */
export function isProviderAvailableForBrand(services: Map<string, ForBrands>, id: string, brand: string): boolean {
  const service = services.get(id)
  return !service || isFor(service, brand)
}
