import type { ReactNode } from 'react'
import { REACTIONS } from '../../engine/wire/reactions'
import { audioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { voicePrefs } from '../../shell/audio/voicePrefs'
import { updateMusicPrefs } from '../../shell/music/musicPrefs'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { ChatIcon, SmileIcon, SpeakerIcon } from '../../table/seats/cornerIcons'
import { ReactionTray } from '../../table/seats/ReactionTray'
import './ResultChatControls.css'

/** The buttons for sound, reactions and chat beside the result of a match. */
export interface ResultChatControlsProps {
  isTrayOpen: boolean
  onToggleTray: () => void
  onReact: (glyph: string) => void
  unreadChats: number
  onToggleChat: () => void
  /** True while the player is in a voice call with other players. */
  hasVoices: boolean
}

/**
 * Shows buttons for sound, reactions and chat above the microphone button, because the result covers the table's own
 * buttons.
 */
export function ResultChatControls(
  props: ResultChatControlsProps & {
    /** True once the table has closed. Players can still talk, and read the messages. */
    hasEnded: boolean
  },
) {
  const { isTrayOpen, onToggleTray, onReact, unreadChats, onToggleChat, hasVoices, hasEnded } = props
  const { soundOn } = useLocalRecord(audioPrefs)
  const { voicesOn } = useLocalRecord(voicePrefs)
  const isSoundOn = soundOn || (hasVoices && voicesOn)
  return (
    <div className="result-talk" data-testid="result-talk">
      <TalkButton
        name={isSoundOn ? 'Mute sound and voices' : 'Unmute sound and voices'}
        testId="result-sound"
        isPressed={!isSoundOn}
        onClick={() => {
          updateAudioPrefs({ soundOn: !isSoundOn })
          updateMusicPrefs({ muted: isSoundOn })
          voicePrefs.write(isSoundOn ? { voicesOn: false, isMutedWithSound: voicesOn } : { voicesOn: true })
        }}
      >
        <SpeakerIcon on={isSoundOn} />
      </TalkButton>
      {!hasEnded && (
        <TalkButton name="Send a reaction" testId="result-react" isPressed={isTrayOpen} onClick={onToggleTray}>
          <SmileIcon />
        </TalkButton>
      )}
      <TalkButton
        name={unreadChats > 0 ? `Chat, ${unreadChats} unread` : 'Chat'}
        testId="result-chat"
        onClick={onToggleChat}
      >
        <ChatIcon />
        {unreadChats > 0 && <b>{unreadChats > 9 ? '9+' : unreadChats}</b>}
      </TalkButton>
      {isTrayOpen && !hasEnded && <ReactionTray reactions={REACTIONS} onSelect={onReact} />}
    </div>
  )
}

interface TalkButtonProps {
  name: string
  testId: string
  isPressed?: boolean
  onClick: () => void
  children: ReactNode
}

function TalkButton({ name, testId, isPressed, onClick, children }: TalkButtonProps) {
  return (
    <button
      type="button"
      className="result-talk-button"
      aria-label={name}
      aria-pressed={isPressed}
      title={name}
      data-testid={testId}
      onClick={onClick}
    >
      {children}
    </button>
  )
}
