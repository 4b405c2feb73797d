/*
 * Sets up the shared sound toggle for the Kestani lobby, with its own classes and test id and
 * without a visible label.
 */
import { LobbySoundToggle } from '../../lobby/topBar/LobbySoundToggle'
import './KestaniLobbySoundToggle.css'

export const KestaniLobbySoundToggle = () => (
  <LobbySoundToggle className="v-reach pps-home k29-topbar-sound" testId="kestani29-lobby-sound" showsLabel={false} />
)
