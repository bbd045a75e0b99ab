import type { Unset } from '../../pure/nothing';
import { type Answered, askService, serviceUrl } from './service';

/** What lies at a position. The reply comes as it is, whatever its own status says. */
export const geocode = {
  get: {
    reverse(lat: unknown, lng: unknown, type?: string | Unset, success?: Answered, fail?: Answered): void {
      const query = { latlng: `${lat},${lng}`, result_type: type || 'country' };
      askService({ url: serviceUrl('geocoding', 'maps/api/geocode/json', query) }, success, fail);
    },
  },
};

/** Where the device is, roughly, as its network tells: nobody is asked for permission. */
export const geolocation = {
  get(success: (position: { lat: number; lng: number }) => void, fail?: Answered): void {
    const answered = (reply: any): void => {
      if (reply?.location) success(reply.location);
      else if (fail) fail(reply);
    };
    askService({ method: 'POST', url: serviceUrl('geolocation', 'geolocation/v1/geolocate') }, answered, fail);
  },
};
