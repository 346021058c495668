let isInstalled = false

/**
 * Browser translation and extensions move text behind the interface's back. Without these guards the next change to a
 * moved place would take the whole page down.
 */
export function installDomMutationGuards(): void {
  if (isInstalled || typeof Node === 'undefined') return
  isInstalled = true
  const { insertBefore, removeChild } = Node.prototype

  Node.prototype.insertBefore = function <Child extends Node>(this: Node, node: Child, reference: Node | null): Child {
    if (!reference || reference.parentNode === this) return insertBefore.call(this, node, reference) as Child
    return node.parentNode === this ? node : this.appendChild(node)
  }
  Node.prototype.removeChild = function <Child extends Node>(this: Node, child: Child): Child {
    return child.parentNode === this ? (removeChild.call(this, child) as Child) : child
  }
}
