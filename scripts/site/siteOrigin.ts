import { type NetworkInterfaceInfo, networkInterfaces } from 'node:os'
import type { Settings } from './siteFiles.ts'

const isReachable = ({ family, internal }: NetworkInterfaceInfo) => family === 'IPv4' && !internal

const localIp = () =>
  Object.values(networkInterfaces())
    .flatMap((interfaces) => interfaces ?? [])
    .find(isReachable)?.address ?? 'localhost'

/** Returns the origin of the website; for games in a home network, that of this machine. */
export const siteOrigin = ({ VITE_MAIN_HOST }: Settings): string =>
  VITE_MAIN_HOST?.trim() ? `https://${VITE_MAIN_HOST.trim()}` : `http://${localIp()}:${process.env.PORT || 3040}`
