import { type BridgeState, type DesignState, isWebsite, type WebsiteState } from './bridgeState'
import { BridgeTransport } from './BridgeTransport'
import { DesignFacade } from './DesignFacade'
import { EditorFacade } from './EditorFacade'
import { ProjectFacade } from './ProjectFacade'
import { WebsiteFacade } from './WebsiteFacade'

declare global {
  interface Window {
    /** For the application around the page, which drives the open editor by it. */
    AppBridge?: Pick<AppBridge, 'design' | 'editor' | 'project' | 'permissions' | 'website'>
  }
}

/** The link between the open editor and an application that shows it. Without an open editor its commands do nothing. */
export class AppBridge {
  readonly transport = new BridgeTransport()
  readonly propagator = {
    dispatch: (facade: string, action: string, data?: object) => this.transport.send(`${facade}.${action}`, data),
  }
  readonly design = new DesignFacade(this)
  readonly editor = new EditorFacade(this)
  readonly project = new ProjectFacade(this)
  readonly website = new WebsiteFacade(this)
  /** What the person may do with the open design. It changes nothing. */
  readonly permissions = {
    get: (name?: string): Record<string, boolean> | boolean | null => {
      const known = this.openDesign?.getPermissions() ?? null
      return name === undefined ? known : (known?.[name] ?? null)
    },
  }
  stateAccessor: BridgeState | null = null

  bindState(state: BridgeState): void {
    this.stateAccessor = state
  }
  unbindState(): void {
    this.stateAccessor = null
  }
  getState(): BridgeState | null {
    return this.stateAccessor
  }
  get openDesign(): DesignState | null {
    return this.stateAccessor && !isWebsite(this.stateAccessor) ? this.stateAccessor : null
  }
  get openWebsite(): WebsiteState | null {
    return isWebsite(this.stateAccessor) ? this.stateAccessor : null
  }
  propagate(facade: string, action: string, data?: object): void {
    this.propagator.dispatch(facade, action, data)
  }

  /** Others can neither take its place nor bind an editor of their own. */
  publish(): void {
    const { design, editor, project, permissions, website } = this
    const value = Object.freeze({ design, editor, project, permissions, website })
    Object.defineProperty(window, 'AppBridge', { value, configurable: true })
  }
}
