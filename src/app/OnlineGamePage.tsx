import { useSearchParams } from 'react-router'
import { RoomGamePage } from '../online/pages/RoomGamePage'
import { parseRoomQuery } from './parseRoomQuery'

/** The page for the online room that the URL names. */
export function OnlineGamePage() {
  const room = parseRoomQuery(useSearchParams()[0])
  return room && <RoomGamePage {...room} />
}
