import { addNetworkStateListener } from 'expo-network'
import { onForegroundChange } from './app-state'

const listeners = new Set<() => void>()
let connected = false

// The system tells of many changes: a weaker signal is one, too.
addNetworkStateListener(({ isConnected = false }) => {
  const isBack = isConnected && !connected
  connected = isConnected
  if (isBack) for (const listener of [...listeners]) listener()
})

/** Tells that what has failed may work now: the network is back, or the user is. */
export function onReturn(listener: () => void): () => void {
  listeners.add(listener)
  const stopListening = onForegroundChange((active) => active && listener())
  return () => {
    listeners.delete(listener)
    stopListening()
  }
}
