import { useSearchParams } from 'react-router'
import { RoomGamePage } from '../online/pages/RoomGamePage'
import { placeIn } from './placeIn'

/** The page for the online room that the URL names. */
export function RoomPlace() {
  const place = placeIn(useSearchParams()[0])
  return place && <RoomGamePage {...place} />
}
