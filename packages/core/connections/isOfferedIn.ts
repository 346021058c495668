type Region = { integration_key: string; is_enabled: boolean; country_code: string | null }

/** Whether a service is offered in a country. A row without a country holds for all of them. */
export const isOfferedIn = (regions: Region[], integrationKey: string, countryCode?: string): boolean =>
  regions.some(
    ({ integration_key, is_enabled, country_code }) =>
      integration_key === integrationKey && is_enabled && (country_code === null || country_code === countryCode),
  )
