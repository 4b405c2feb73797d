import { configure } from '@testing-library/react'

// Parts that come late take their time while everything is tested side by side; what is there at once costs nothing.
configure({ asyncUtilTimeout: 8000 })
