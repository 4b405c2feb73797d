export const loadRoomPlace = () => import('./RoomPlace').then((m) => m.RoomPlace)
