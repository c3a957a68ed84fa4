import { CMD_HALL } from '~/common/define/CMD_HALL';
import { HallConnection, receive } from '~/common/net/connections';
import { log } from '~/engine/log';
import { observable } from '~/engine/observable';

/** This client's address, as the hall server reports it. Nothing connects to it. */
class IpAdressInfoModel extends observable('IpAdressInfo', () => ({ ipAdress: '' })) {
  init() {
    receive(HallConnection, {
      [CMD_HALL.IP_ADRESS]: ({ ip }) => {
        this.setIpAdress(ip);
        log.debug(`重新分配的IP = {${ip}}`);
      },
    });
  }
}
export const IpAdressInfo = new IpAdressInfoModel();
