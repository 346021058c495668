import type { GatewaySettings } from '~/modules/gateway/client/gatewayClient'

/** What every form of the playground gets. */
export type BenchProps = { settings: GatewaySettings | undefined }

/** The models for a service, as a list to choose from. */
export const modelsFor = (settings: GatewaySettings | undefined, kind: string) =>
  (settings?.models ?? []).filter((model) => model.kind === kind).map(({ id }) => ({ value: id, label: id }))
