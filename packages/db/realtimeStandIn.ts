/**
 * Holds the place of the realtime client, which the built application fetches when a page first needs it: signing in
 * does not. What it was given serves to make the real one.
 */
export class RealtimeClient {
  readonly address: string
  readonly options: object
  constructor(address: string, options: object) {
    this.address = address
    this.options = options
  }
  setAuth = () => Promise.resolve()
  getChannels = () => []
  connect = () => undefined
  disconnect = () => Promise.resolve()
}
