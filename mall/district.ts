import { addressInfo, district, type RegionNode, type Town } from '../src/server/district.ts'
import { answer } from './answer.ts'

/** Some cities, as everywhere, have no districts. */
const REGIONS = `
110000北京市 110100北京市 110101东城区 110102西城区 110105朝阳区 110106丰台区 110108海淀区 110112通州区 110115大兴区
310000上海市 310100上海市 310101黄浦区 310104徐汇区 310105长宁区 310106静安区 310110杨浦区 310112闵行区 310115浦东新区
320000江苏省 320100南京市 320102玄武区 320104秦淮区 320105建邺区 320106鼓楼区 320115江宁区
320200无锡市 320205锡山区 320206惠山区 320211滨湖区 320213梁溪区
320500苏州市 320505虎丘区 320506吴中区 320507相城区 320508姑苏区 320583昆山市
330000浙江省 330100杭州市 330102上城区 330105拱墅区 330106西湖区 330108滨江区 330109萧山区 330110余杭区
330200宁波市 330203海曙区 330205江北区 330206北仑区 330212鄞州区
330300温州市 330302鹿城区 330303龙湾区 330304瓯海区
330400嘉兴市 330402南湖区 330411秀洲区 330483桐乡市
420000湖北省 420100武汉市 420102江岸区 420103江汉区 420106武昌区 420111洪山区 420112东西湖区
420500宜昌市 420502西陵区 420503伍家岗区 420600襄阳市 420602襄城区 420606樊城区
430000湖南省 430100长沙市 430102芙蓉区 430103天心区 430104岳麓区 430105开福区 430111雨花区
430200株洲市 430202荷塘区 430211天元区 430400衡阳市 430405珠晖区 430408蒸湘区
440000广东省 440100广州市 440103荔湾区 440104越秀区 440105海珠区 440106天河区 440111白云区 440113番禺区
440300深圳市 440303罗湖区 440304福田区 440305南山区 440306宝安区 440307龙岗区
440600佛山市 440604禅城区 440605南海区 440606顺德区 441900东莞市 442000中山市
510000四川省 510100成都市 510104锦江区 510105青羊区 510106金牛区 510107武侯区 510108成华区 510116双流区
510700绵阳市 510703涪城区 510704游仙区 511100乐山市 511102市中区 511181峨眉山市
`

export const regions = REGIONS.trim()
  .split(/\s+/)
  .map((text): RegionNode => {
    const id = Number(text.slice(0, 6))
    const level = id % 10_000 === 0 ? 'province' : id % 100 === 0 ? 'city' : 'district'
    const size = { province: id, city: 10_000, district: 100 }[level]
    return { id, name: text.slice(6), level, parent_id: level === 'province' ? 0 : id - (id % size) }
  })

answer(addressInfo, () => regions)

export const regionName = (id: number | string) => regions.find(one => one.id === Number(id))?.name ?? ''

export const townsOf = (district_id: number | string): Town[] =>
  regions.some(({ id, level }) => id === Number(district_id) && level === 'district')
    ? ['城东街道', '城西街道', '新桥街道', '湖滨街道', '青山镇', '临江镇'].map((name, at) => ({
        id: Number(district_id) * 1000 + at + 1,
        name,
      }))
    : []

answer(district.town_list, ({ district_id }) => townsOf(district_id))
